using System.Buffers.Binary;

namespace Pawnhollow.Engine;

/// <summary>Decodes WAV files with uncompressed samples: integers of 8, 16, 24 or 32 bits, or 32-bit floats.</summary>
internal sealed class WaveFile : SoundReader
{
    private const int Integers = 1;
    private const int Floats = 3;
    private const int Extensible = 0xfffe;

    private readonly Stream file;
    private readonly int kind;
    private readonly int bits;
    private readonly long start;
    private readonly long length;
    private byte[] buffer = [];

    public WaveFile(Stream file)
    {
        this.file = file;
        file.Position = 12;
        Span<byte> head = stackalloc byte[8];
        while (file.ReadAtLeast(head, head.Length, false) == head.Length)
        {
            long size = BinaryPrimitives.ReadUInt32LittleEndian(head[4..]);
            var next = file.Position + size + size % 2;
            if (head.StartsWith("fmt "u8))
            {
                if (next > file.Length) throw new FormatException("The WAV file ends in the middle of its header.");
                var format = new byte[Math.Max(size, 26)];
                file.ReadExactly(format, 0, (int)size);
                kind = BinaryPrimitives.ReadUInt16LittleEndian(format);
                Channels = BinaryPrimitives.ReadUInt16LittleEndian(format.AsSpan(2));
                Rate = BinaryPrimitives.ReadInt32LittleEndian(format.AsSpan(4));
                bits = BinaryPrimitives.ReadUInt16LittleEndian(format.AsSpan(14));
                if (kind == Extensible) kind = BinaryPrimitives.ReadUInt16LittleEndian(format.AsSpan(24));
            }
            else if (head.StartsWith("data"u8))
            {
                start = file.Position;
                // The header of an interrupted recording can declare more data than the file holds.
                length = Math.Min(size, file.Length - start);
                break;
            }
            file.Position = next;
        }
        if (start == 0 || Rate <= 0 || Channels <= 0) throw new FormatException("The WAV file holds no samples.");
        if (kind == Floats ? bits != 32 : kind != Integers || bits is not (8 or 16 or 24 or 32))
            throw new FormatException($"The WAV file has samples of {bits} bits in format {kind}; expected format 1, or format 3 with 32 bits.");
        length -= length % (Channels * bits / 8);
        Rewind();
    }

    public override int Rate { get; }

    public override int Channels { get; }

    public override long FrameCount => length / (bits / 8) / Channels;

    public override int Read(Span<float> samples)
    {
        var size = bits / 8;
        var wanted = (int)Math.Min((long)samples.Length * size, start + length - file.Position);
        if (buffer.Length < wanted) buffer = new byte[wanted];
        var read = file.ReadAtLeast(buffer.AsSpan(0, wanted), wanted, false) / size;
        for (var i = 0; i < read; i++) samples[i] = Sample(buffer.AsSpan(i * size, size));
        return read;
    }

    public override void Rewind() => file.Position = start;

    public override void Dispose() => file.Dispose();

    private float Sample(ReadOnlySpan<byte> bytes) => bits switch
    {
        8 => (bytes[0] - 128) / 128f,
        16 => BinaryPrimitives.ReadInt16LittleEndian(bytes) / 32768f,
        24 => (bytes[0] << 8 | bytes[1] << 16 | bytes[2] << 24) / 2147483648f,
        _ when kind == Floats => BinaryPrimitives.ReadSingleLittleEndian(bytes),
        _ => BinaryPrimitives.ReadInt32LittleEndian(bytes) / 2147483648f,
    };
}
