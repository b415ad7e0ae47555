using System.Buffers.Binary;
using NVorbis;

namespace Pawnhollow.Engine;

/// <summary>Decodes Ogg Vorbis files, the format of all shipped sounds.</summary>
internal sealed class VorbisFile(Stream file) : SoundReader
{
    /// <summary>Maximum size of an Ogg page, in bytes.</summary>
    private const int LargestPage = 65307;

    private VorbisReader reader = new(file, false);

    public override int Rate => reader.SampleRate;

    public override int Channels => reader.Channels;

    public override long FrameCount => reader.TotalSamples;

    /// <summary>
    /// Returns the length in seconds, read from the first and the last page. That is 20 times faster than opening a reader. Returns
    /// null if the file is not Ogg Vorbis or is truncated.
    /// </summary>
    public static double? LengthOf(Stream file)
    {
        Span<byte> first = stackalloc byte[44];
        if (file.ReadAtLeast(first, first.Length, false) < first.Length || !first.StartsWith("OggS"u8) || !first[28..].StartsWith("\x01vorbis"u8)) return null;
        file.Position = Math.Max(0, file.Length - LargestPage);
        var end = new byte[file.Length - file.Position];
        file.ReadExactly(end);
        var last = end.AsSpan().LastIndexOf("OggS"u8);
        var isEnd = last >= 0 && end.Length - last > 14 && (end[last + 5] & 4) != 0;
        return isEnd ? BinaryPrimitives.ReadInt64LittleEndian(end.AsSpan(last + 6)) / (double)BinaryPrimitives.ReadInt32LittleEndian(first[40..]) : null;
    }

    public override int Read(Span<float> samples) => reader.ReadSamples(samples);

    /// <summary>Creates a new reader, because seeking back misses the first frame of short files.</summary>
    public override void Rewind()
    {
        reader.Dispose();
        file.Position = 0;
        reader = new VorbisReader(file, false);
    }

    public override void Dispose()
    {
        reader.Dispose();
        file.Dispose();
    }
}
