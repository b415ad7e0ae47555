using System.Numerics;

namespace Pawnhollow.Core;

/// <summary>
/// Appends a checksum to stored text. It is written as spaces and tabs, which every JSON reader skips, so older versions can read these
/// files, and this version can read older ones. If a disk has flipped a single bit, the checksum shows which.
/// </summary>
internal static class TrailingChecksum
{
    private const byte Start = (byte)'\n';
    private const byte Zero = (byte)' ';
    private const byte One = (byte)'\t';

    /// <summary>Length of the checksum: a space or a tab for each bit.</summary>
    private const int Length = 32;

    public static byte[] Append(ReadOnlySpan<byte> text)
    {
        var file = new byte[text.Length + 1 + Length];
        text.CopyTo(file);
        file[text.Length] = Start;
        var sum = ChecksumOf(text);
        for (var bit = 0; bit < Length; bit++) file[text.Length + 1 + bit] = (sum >> bit & 1) == 0 ? Zero : One;
        return file;
    }

    /// <summary>Repairs a file with one flipped bit and returns it. Returns null if no bit is flipped, or more than one.</summary>
    public static byte[]? Repair(byte[] file)
    {
        if (file.Length <= Length || file[^(Length + 1)] != Start || file.AsSpan(^Length..).IndexOfAnyExcept(Zero, One) >= 0) return null;
        var text = file.AsSpan(..^(Length + 1));
        var difference = ChecksumOf(text);
        for (var bit = 0; bit < Length; bit++)
        {
            if (file[^(Length - bit)] == One) difference ^= 1u << bit;
        }
        if (difference == 0) return null;
        // The change in the checksum depends only on the bit and the number of bytes after it.
        Span<uint> changes = stackalloc uint[8];
        for (var bit = 0; bit < changes.Length; bit++) changes[bit] = BitOperations.Crc32C(0, (byte)(1 << bit));
        for (var index = text.Length - 1; index >= 0; index--)
        {
            for (var bit = 0; bit < changes.Length; bit++)
            {
                if (changes[bit] == difference)
                {
                    byte[] repaired = [.. file];
                    repaired[index] ^= (byte)(1 << bit);
                    return repaired;
                }
                changes[bit] = BitOperations.Crc32C(changes[bit], (byte)0);
            }
        }
        return null;
    }

    private static uint ChecksumOf(ReadOnlySpan<byte> text)
    {
        var sum = uint.MaxValue;
        foreach (var character in text) sum = BitOperations.Crc32C(sum, character);
        return sum;
    }
}
