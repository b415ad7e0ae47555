namespace Pawnhollow.Engine;

/// <summary>Turns the file of a sound into samples, from its beginning to its end. Used by one thread at a time.</summary>
public abstract class SoundReader : IDisposable
{
    /// <summary>Moments a second, with one sample for each channel.</summary>
    public abstract int Rate { get; }

    public abstract int Channels { get; }

    /// <summary>How many moments there are.</summary>
    public abstract long FrameCount { get; }

    /// <summary>Opens an Ogg Vorbis, MP3 or WAV file; its first bytes tell which.</summary>
    public static SoundReader Open(Stream file)
    {
        Span<byte> start = stackalloc byte[4];
        var read = file.ReadAtLeast(start, start.Length, false);
        file.Position = 0;
        if (start[..read].SequenceEqual("OggS"u8)) return new VorbisFile(file);
        if (start[..read].SequenceEqual("RIFF"u8)) return new WaveFile(file);
        // MP3 has tags or a frame of eleven set bits in front.
        if (read == 4 && (start.StartsWith("ID3"u8) || start[0] == 0xff && start[1] >= 0xe0)) return new Mp3File(file);
        throw new FormatException("It is neither an Ogg Vorbis nor an MP3 nor a WAV file.");
    }

    /// <summary>The next samples from -1 to 1, those of all channels in turn. 0 at the end.</summary>
    public abstract int Read(Span<float> samples);

    /// <summary>Leaves out the next moments.</summary>
    public void Skip(long moments)
    {
        Span<float> unheard = stackalloc float[1024 * Channels];
        for (var left = moments * Channels; left > 0;)
        {
            var read = Read(unheard[..(int)Math.Min(left, unheard.Length)]);
            if (read == 0) return;
            left -= read;
        }
    }

    /// <summary>Back to the first moment.</summary>
    public abstract void Rewind();

    public abstract void Dispose();
}
