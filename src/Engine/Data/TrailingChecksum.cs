namespace Pawnhollow.Engine;

/// <summary>
/// Appends a checksum to a stored JSON text. It is written as spaces and tabs, which every JSON reader skips, so older versions can read
/// these files, and this version can read older ones.
/// </summary>
public static class TrailingChecksum
{
    private const byte Zero = (byte)' ';
    private const byte One = (byte)'\t';

    /// <summary>Length of the checksum: a line break, then a space or a tab for each bit.</summary>
    private const int Length = 1 + 32;

    public static byte[] Append(ReadOnlySpan<byte> text)
    {
        var file = new byte[text.Length + Length];
        text.CopyTo(file);
        Write(text, file.AsSpan(text.Length));
        return file;
    }

    /// <summary>Whether the checksum is right. Null if there is none, because an older version wrote the file or a person edited it.</summary>
    public static bool? Verify(ReadOnlySpan<byte> file)
    {
        // Without a checksum, only a line break may follow the text. Anything else is a damaged one, so the text may be damaged too.
        var end = file[(file.LastIndexOfAny((byte)'}', (byte)']') + 1)..];
        if (!end.ContainsAnyExcept((byte)'\r', (byte)'\n')) return null;
        Span<byte> expected = stackalloc byte[Length];
        Write(file[..^Math.Min(Length, file.Length)], expected);
        return file.EndsWith(expected);
    }

    private static void Write(ReadOnlySpan<byte> text, Span<byte> checksum)
    {
        var sum = Crc32C.Compute(text);
        checksum[0] = (byte)'\n';
        for (var bit = 0; bit < Length - 1; bit++) checksum[bit + 1] = (sum >> bit & 1) == 0 ? Zero : One;
    }
}
