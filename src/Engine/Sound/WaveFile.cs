using System.Buffers.Binary;

namespace Pawnhollow.Engine;

/// <summary>Reads WAV files with 16-bit samples directly after a header of 44 bytes, the format in which downloaded music is cached.</summary>
internal sealed class WaveFile : SoundReader
{
    private const int HeaderSize = 44;
    private const int SampleSize = sizeof(short);

    private readonly Stream file;
    private readonly long end;
    private byte[] buffer = [];

    public WaveFile(Stream file)
    {
        this.file = file;
        var header = new byte[HeaderSize];
        file.ReadAtLeast(header, HeaderSize, false);
        Channels = BinaryPrimitives.ReadUInt16LittleEndian(header.AsSpan(22));
        Rate = BinaryPrimitives.ReadInt32LittleEndian(header.AsSpan(24));
        var (format, bits) = (header[20], header[34]);
        if (format != 1 || bits != 8 * SampleSize || Channels == 0 || Rate <= 0 || !header.AsSpan(36).StartsWith("data"u8))
            throw new FormatException("Expected a WAV file with 16-bit PCM samples directly after a header of 44 bytes.");
        // An incomplete file can declare more data than it holds.
        end = Math.Min(HeaderSize + BinaryPrimitives.ReadUInt32LittleEndian(header.AsSpan(40)), file.Length);
        FrameCount = (end - HeaderSize) / SampleSize / Channels;
    }

    public override int Rate { get; }

    public override int Channels { get; }

    public override long FrameCount { get; }

    public override int Read(Span<float> samples)
    {
        var wanted = (int)Math.Min((long)samples.Length * SampleSize, end - file.Position);
        if (buffer.Length < wanted) buffer = new byte[wanted];
        var read = file.ReadAtLeast(buffer.AsSpan(0, wanted), wanted, false) / SampleSize;
        for (var i = 0; i < read; i++) samples[i] = BinaryPrimitives.ReadInt16LittleEndian(buffer.AsSpan(i * SampleSize)) / 32768f;
        return read;
    }

    public override void Rewind() => file.Position = HeaderSize;

    public override void Dispose() => file.Dispose();
}
