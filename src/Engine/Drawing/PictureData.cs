using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>What a <see cref="Picture"/> needs from its SVG file. Values that the file does not specify are null.</summary>
internal sealed record PictureData
{
    /// <summary>The version of the source files.</summary>
    public long Version { get; init; }

    public SKRect? Bounds { get; init; }

    public float[]? Pivot { get; init; }

    public float[]? Insets { get; init; }

    public float[]? Box { get; init; }

    /// <summary>The shapes as a serialised <see cref="SKPicture"/>. Empty until the picture is first drawn.</summary>
    public byte[] Shapes { get; init; } = [];

    /// <summary>Whether the file has no such group. A control has none for a state that looks like its normal one.</summary>
    public bool IsMissing { get; init; }

    public static PictureData Read(BinaryReader reader) => new()
    {
        Version = reader.ReadInt64(),
        Bounds = ReadNumbers(reader) is [var left, var top, var right, var bottom] ? new SKRect(left, top, right, bottom) : null,
        Pivot = ReadNumbers(reader),
        Insets = ReadNumbers(reader),
        Box = ReadNumbers(reader),
        Shapes = reader.ReadBytes(reader.ReadInt32()),
        IsMissing = reader.ReadBoolean(),
    };

    public void Write(BinaryWriter writer)
    {
        writer.Write(Version);
        Write(writer, Bounds is { } bounds ? [bounds.Left, bounds.Top, bounds.Right, bounds.Bottom] : null);
        Write(writer, Pivot);
        Write(writer, Insets);
        Write(writer, Box);
        writer.Write(Shapes.Length);
        writer.Write(Shapes);
        writer.Write(IsMissing);
    }

    private static void Write(BinaryWriter writer, float[]? numbers)
    {
        writer.Write(numbers?.Length ?? -1);
        foreach (var number in numbers ?? []) writer.Write(number);
    }

    private static float[]? ReadNumbers(BinaryReader reader)
    {
        var length = reader.ReadInt32();
        if (length < 0) return null;
        var numbers = new float[length];
        for (var i = 0; i < length; i++) numbers[i] = reader.ReadSingle();
        return numbers;
    }
}
