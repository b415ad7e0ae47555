namespace Pawnhollow.Engine;

/// <summary>Decodes a sound file into samples, from start to end. Not thread-safe.</summary>
public abstract class SoundReader : IDisposable
{
    /// <summary>Sample rate, in frames per second. A frame holds one sample for each channel.</summary>
    public abstract int Rate { get; }

    public abstract int Channels { get; }

    public abstract long FrameCount { get; }

    /// <summary>Opens an Ogg Vorbis, MP3 or WAV file. The format is detected from the first bytes.</summary>
    public static SoundReader Open(Stream file)
    {
        Span<byte> start = stackalloc byte[4];
        var read = file.ReadAtLeast(start, start.Length, false);
        file.Position = 0;
        if (start[..read].SequenceEqual("OggS"u8)) return new VorbisFile(file);
        if (start[..read].SequenceEqual("RIFF"u8)) return new WaveFile(file);
        // An MP3 file starts with an ID3 tag, or with a frame header whose first 11 bits are set.
        if (read == 4 && (start.StartsWith("ID3"u8) || start[0] == 0xff && start[1] >= 0xe0)) return new Mp3File(file);
        throw new FormatException("It is neither an Ogg Vorbis nor an MP3 nor a WAV file.");
    }

    /// <summary>Reads the next samples, -1 to 1, with interleaved channels. Returns their number, 0 at the end.</summary>
    public abstract int Read(Span<float> samples);

    /// <summary>Skips this number of frames.</summary>
    public void Skip(long frames)
    {
        Span<float> skipped = stackalloc float[1024 * Channels];
        for (var left = frames * Channels; left > 0;)
        {
            var read = Read(skipped[..(int)Math.Min(left, skipped.Length)]);
            if (read == 0) return;
            left -= read;
        }
    }

    public abstract void Rewind();

    public abstract void Dispose();
}
