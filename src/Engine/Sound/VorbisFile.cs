using NVorbis;

namespace Pawnhollow.Engine;

/// <summary>An Ogg Vorbis file: all sounds that ship.</summary>
internal sealed class VorbisFile(Stream file) : SoundReader
{
    private VorbisReader reader = new(file, false);

    public override int Rate => reader.SampleRate;

    public override int Channels => reader.Channels;

    public override long Moments => reader.TotalSamples;

    public override int Read(Span<float> samples) => reader.ReadSamples(samples);

    /// <summary>A new reader finds the first moment; one that seeks back misses it in short files.</summary>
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
