using System.Numerics;

namespace Pawnhollow.Core;

/// <summary>
/// Ends a stored text with a checksum. That is written in blanks and tabs, which every reader of JSON skips, so older games read sealed
/// files and newer ones read those without a seal. When the disk has changed a single bit, the checksum tells which.
/// </summary>
internal static class TrailingChecksum
{
    private const byte Start = (byte)'\n';
    private const byte Zero = (byte)' ';
    private const byte One = (byte)'\t';

    /// <summary>How long the checksum is: a blank or a tab for each of its bits.</summary>
    private const int Signs = 32;

    public static byte[] Close(ReadOnlySpan<byte> text)
    {
        var file = new byte[text.Length + 1 + Signs];
        text.CopyTo(file);
        file[text.Length] = Start;
        var sum = Sum(text);
        for (var bit = 0; bit < Signs; bit++) file[text.Length + 1 + bit] = (sum >> bit & 1) == 0 ? Zero : One;
        return file;
    }

    /// <summary>
    /// Mends a file in which one bit differs from what was written, and gives all of it. Null when nothing differs, or more than that.
    /// </summary>
    public static byte[]? Mend(byte[] file)
    {
        if (file.Length <= Signs || file[^(Signs + 1)] != Start || file.AsSpan(^Signs..).IndexOfAnyExcept(Zero, One) >= 0) return null;
        var text = file.AsSpan(..^(Signs + 1));
        var difference = Sum(text);
        for (var bit = 0; bit < Signs; bit++)
        {
            if (file[^(Signs - bit)] == One) difference ^= 1u << bit;
        }
        if (difference == 0) return null;
        // What a bit changes in the sum depends only on how many bytes follow it.
        Span<uint> changes = stackalloc uint[8];
        for (var bit = 0; bit < changes.Length; bit++) changes[bit] = BitOperations.Crc32C(0, (byte)(1 << bit));
        for (var place = text.Length - 1; place >= 0; place--)
        {
            for (var bit = 0; bit < changes.Length; bit++)
            {
                if (changes[bit] == difference)
                {
                    byte[] mended = [.. file];
                    mended[place] ^= (byte)(1 << bit);
                    return mended;
                }
                changes[bit] = BitOperations.Crc32C(changes[bit], (byte)0);
            }
        }
        return null;
    }

    private static uint Sum(ReadOnlySpan<byte> text)
    {
        var sum = uint.MaxValue;
        foreach (var letter in text) sum = BitOperations.Crc32C(sum, letter);
        return sum;
    }
}
