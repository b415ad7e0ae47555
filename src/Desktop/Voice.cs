using SDL;

namespace Pawnhollow.Desktop;

/// <summary>A playing sound. Reads samples from the file and passes them to the sound card.</summary>
internal sealed unsafe class Voice(SDL_AudioDeviceID device, Sound sound, float volume, float balance, bool loop, double from, Action stopped)
    : IPlayingSound
{
    /// <summary>Length of the buffered samples in seconds, so that a short delay of the computer causes no gap.</summary>
    private const double BufferTime = 0.7;

    /// <summary>Number of samples between two volume steps of a fade; too few for the steps to be audible.</summary>
    private const int FadeStep = 8;

    private readonly Lock gate = new();
    private SoundReader? reader;
    private SDL_AudioStream* stream;
    private float[] samples = [];
    private bool hasBegun;
    private bool isComplete;
    private bool isFading;
    private double fadeTime;
    private volatile bool hasEnded;

    public Sound Sound => sound;

    public float Volume
    {
        get;
        set
        {
            lock (gate)
            {
                field = value;
                if (stream is not null && !hasEnded) SDL3.SDL_SetAudioStreamGain(stream, value);
            }
        }
    } = volume;

    public float Balance => balance;

    public bool IsLoop => loop;

    public bool HasEnded => hasEnded;

    /// <summary>Whether more samples follow the buffered ones. If not, update the sound more often to notice its end.</summary>
    public bool HasMoreSamples => !hasEnded && !isComplete;

    /// <summary>Marks the sound as ended. The audio thread fades it out and releases it.</summary>
    public void Stop(double fade)
    {
        if (hasEnded) return;
        fadeTime = fade;
        hasEnded = true;
        stopped();
    }

    /// <summary>Fills the buffer. Returns false when the sound is over and can be closed.</summary>
    public bool Feed()
    {
        if (sound.Length <= 0) return false;
        if (hasEnded)
        {
            if (stream is null) return false;
            if (!isFading) Fade();
            isFading = true;
            return SDL3.SDL_GetAudioStreamAvailable(stream) > 0;
        }
        if (reader is null)
        {
            reader = Open();
            // The sound may have been stopped while the file was opened.
            if (hasEnded) return false;
        }
        var frameSize = reader.Channels * sizeof(float);
        while (!isComplete && SDL3.SDL_GetAudioStreamQueued(stream) < BufferTime * reader.Rate * frameSize) Read();
        return !isComplete || SDL3.SDL_GetAudioStreamAvailable(stream) > 0;
    }

    /// <summary>Releases the stream and the file.</summary>
    public void Close()
    {
        hasEnded = true;
        lock (gate)
        {
            if (stream is not null) SDL3.SDL_DestroyAudioStream(stream);
            stream = null;
        }
        reader?.Dispose();
        reader = null;
    }

    /// <summary>
    /// Replaces the buffered samples by a copy that fades out. The copy is in the format of the sound card, so that it continues
    /// seamlessly.
    /// </summary>
    private void Fade()
    {
        SDL_AudioSpec format;
        SDL3.SDL_LockAudioStream(stream);
        try
        {
            SDL3.SDL_FlushAudioStream(stream);
            SDL3.SDL_GetAudioStreamFormat(stream, null, &format);
            var frameSize = format.channels * ((int)format.format & 0xff) / 8;
            var ready = new byte[SDL3.SDL_GetAudioStreamAvailable(stream)];
            var faded = new byte[Math.Min(ready.Length, (int)(fadeTime * format.freq) * frameSize)];
            fixed (byte* from = ready, to = faded)
            {
                SDL3.SDL_GetAudioStreamData(stream, (nint)from, ready.Length);
                for (var at = 0; at < faded.Length; at += FadeStep * frameSize)
                {
                    var length = (uint)Math.Min(FadeStep * frameSize, faded.Length - at);
                    SDL3.SDL_MixAudio(to + at, from + at, format.format, length, 1 - at / (float)faded.Length);
                }
                SDL3.SDL_SetAudioStreamFormat(stream, &format, null);
                SDL3.SDL_SetAudioStreamGain(stream, 1);
                SDL3.SDL_PutAudioStreamData(stream, (nint)to, faded.Length);
                SDL3.SDL_FlushAudioStream(stream);
            }
        }
        finally
        {
            SDL3.SDL_UnlockAudioStream(stream);
        }
    }

    private SoundReader Open()
    {
        var opened = sound.Read();
        samples = new float[opened.Rate / 10 * opened.Channels];
        opened.Skip((long)(from * opened.Rate));
        var format = new SDL_AudioSpec { format = SDL3.SDL_AUDIO_F32, channels = opened.Channels, freq = opened.Rate };
        lock (gate)
        {
            stream = SDL3.SDL_CreateAudioStream(&format, null);
            SDL3.SDL_SetAudioStreamGain(stream, Volume);
            if (!SDL3.SDL_BindAudioStream(device, stream)) throw new SdlException("Connecting a sound to the sound card failed");
        }
        return opened;
    }

    private void Read()
    {
        var read = reader!.Read(samples);
        if (read == 0 && loop)
        {
            // Continue at the beginning without a gap.
            reader.Rewind();
            read = reader.Read(samples);
        }
        if (read == 0)
        {
            SDL3.SDL_FlushAudioStream(stream);
            isComplete = true;
            return;
        }
        if (balance != 0 && reader.Channels == 2)
        {
            var (left, right) = (Math.Min(1 - balance, 1), Math.Min(1 + balance, 1));
            for (var i = 0; i < read; i += 2) (samples[i], samples[i + 1]) = (samples[i] * left, samples[i + 1] * right);
        }
        // Fade in loops and sounds that start in the middle, to avoid a click.
        if (!hasBegun && (loop || from > 0))
        {
            var length = (int)(Sound.ShortFade * reader.Rate) * reader.Channels;
            for (var i = 0; i < Math.Min(length, read); i++) samples[i] *= i / (float)length;
        }
        hasBegun = true;
        fixed (float* first = samples)
        {
            // Without this check, the loop in Feed would never end.
            if (!SDL3.SDL_PutAudioStreamData(stream, (nint)first, read * sizeof(float))) throw new SdlException("Sending samples to the sound card failed");
        }
    }
}
