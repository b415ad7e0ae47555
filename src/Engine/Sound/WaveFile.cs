using System.Buffers.Binary;
using System.Text;

namespace Pawnhollow.Engine;

/// <summary>Reads WAV files with uncompressed 16-bit samples. Skips other chunks of the file, such as its title.</summary>
internal sealed class WaveFile : SoundReader
{
    private const int Uncompressed = 1;
    private const int SampleSize = sizeof(short);

    private readonly Stream file;
    private readonly long start;
    private readonly long end;
    private byte[] buffer = [];

    public WaveFile(Stream file)
    {
        this.file = file;
        FindChunk("fmt "u8);
        var format = new byte[16];
        file.ReadAtLeast(format, format.Length, false);
        Channels = BinaryPrimitives.ReadUInt16LittleEndian(format.AsSpan(2));
        Rate = BinaryPrimitives.ReadInt32LittleEndian(format.AsSpan(4));
        if (format[0] != Uncompressed || format[14] != 8 * SampleSize || Channels == 0 || Rate <= 0)
            throw new FormatException("Expected a WAV file with uncompressed 16-bit samples.");
        var size = FindChunk("data"u8);
        start = file.Position;
        // An incomplete file can declare more data than it holds.
        end = Math.Min(start + size, file.Length);
        FrameCount = (end - start) / SampleSize / Channels;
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

    public override void Rewind() => file.Position = start;

    public override void Dispose() => file.Dispose();

    /// <summary>Moves to the content of a chunk and returns its size, as the file declares it.</summary>
    private long FindChunk(ReadOnlySpan<byte> name)
    {
        var header = new byte[8];
        file.Position = 12;
        while (file.ReadAtLeast(header, header.Length, false) == header.Length)
        {
            long size = BinaryPrimitives.ReadUInt32LittleEndian(header.AsSpan(4));
            if (header.AsSpan().StartsWith(name)) return size;
            // Chunks begin at even positions.
            file.Position = Math.Min(file.Position + size + size % 2, file.Length);
        }
        throw new FormatException($"The WAV file has no chunk \"{Encoding.ASCII.GetString(name)}\".");
    }
}
