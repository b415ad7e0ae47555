using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>All that a <see cref="Picture"/> takes from its drawing. Numbers that the drawing does not tell are null.</summary>
internal sealed record PictureData
{
    /// <summary>Of the files from which it was made.</summary>
    public long Version { get; init; }

    public SKRect? Bounds { get; init; }

    public float[]? Pivot { get; init; }

    public float[]? Insets { get; init; }

    public float[]? Box { get; init; }

    /// <summary>What is painted, as Skia writes it down. Empty until it was first painted.</summary>
    public byte[] Shapes { get; init; } = [];

    /// <summary>The drawing has no such group, as a control has none for a state in which it looks as at rest.</summary>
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
