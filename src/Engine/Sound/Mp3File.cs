using NLayer;

namespace Pawnhollow.Engine;

/// <summary>Decodes MP3 files, such as music from a server.</summary>
internal sealed class Mp3File(Stream file) : SoundReader
{
    private readonly MpegFile reader = new(file);
    private float[] buffer = [];

    public override int Rate => reader.SampleRate;

    public override int Channels => reader.Channels;

    public override long FrameCount => reader.Length / sizeof(float) / Channels;

    public override int Read(Span<float> samples)
    {
        if (buffer.Length < samples.Length) buffer = new float[samples.Length];
        var read = reader.ReadSamples(buffer, 0, samples.Length);
        buffer.AsSpan(0, read).CopyTo(samples);
        return read;
    }

    public override void Rewind() => reader.Position = 0;

    /// <summary>Closes the file too, because <see cref="MpegFile"/> leaves it open.</summary>
    public override void Dispose()
    {
        reader.Dispose();
        file.Dispose();
    }
}
