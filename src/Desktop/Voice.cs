using Pawnhollow.Engine;
using SDL;

namespace Pawnhollow.Desktop;

/// <summary>One sound on its way to the loudspeakers.</summary>
internal sealed unsafe class Voice(SDL_AudioDeviceID device, Sound sound, float volume, float balance, bool loop, double from, Action stopped)
    : IPlayingSound
{
    /// <summary>So many seconds are ready before they are heard; a slow moment of the machine makes no gap.</summary>
    private const double Ahead = 0.7;

    /// <summary>So many moments are equally loud while it fades: too few to hear a step.</summary>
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

    /// <summary>Whether it goes on for longer than what is ready to be heard.</summary>
    public bool HasEnough => !hasEnded && !isComplete;

    /// <summary>Its thread lets it fade and puts it away, within a moment.</summary>
    public void Stop(double fade)
    {
        if (hasEnded) return;
        fadeTime = fade;
        hasEnded = true;
        stopped();
    }

    /// <summary>Reads as much as is needed for the next moment. False when nothing more can be heard.</summary>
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
            // It may have been stopped while its file was opened.
            if (hasEnded) return false;
        }
        var moment = reader.Channels * sizeof(float);
        while (!isComplete && SDL3.SDL_GetAudioStreamQueued(stream) < Ahead * reader.Rate * moment) Read();
        return !isComplete || SDL3.SDL_GetAudioStreamAvailable(stream) > 0;
    }

    /// <summary>Puts it away.</summary>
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
    /// Takes back what is ready to be heard, and gives it again, softer and softer. It has the form of the sound card already, so that it
    /// goes on where the last samples ended.
    /// </summary>
    private void Fade()
    {
        SDL_AudioSpec format;
        SDL3.SDL_LockAudioStream(stream);
        try
        {
            SDL3.SDL_FlushAudioStream(stream);
            SDL3.SDL_GetAudioStreamFormat(stream, null, &format);
            var moment = format.channels * ((int)format.format & 0xff) / 8;
            var ready = new byte[SDL3.SDL_GetAudioStreamAvailable(stream)];
            var faded = new byte[Math.Min(ready.Length, (int)(fadeTime * format.freq) * moment)];
            fixed (byte* from = ready, to = faded)
            {
                SDL3.SDL_GetAudioStreamData(stream, (nint)from, ready.Length);
                for (var at = 0; at < faded.Length; at += FadeStep * moment)
                {
                    var length = (uint)Math.Min(FadeStep * moment, faded.Length - at);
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
            if (!SDL3.SDL_BindAudioStream(device, stream)) throw new SdlException("The sound card takes no more sounds");
        }
        return opened;
    }

    private void Read()
    {
        var read = reader!.Read(samples);
        if (read == 0 && loop)
        {
            // The first moment follows the last one directly.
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
        // What loops has no beginning, nor has what began elsewhere, so that it is led in.
        if (!hasBegun && (loop || from > 0))
        {
            var length = (int)(Sound.ShortFade * reader.Rate) * reader.Channels;
            for (var i = 0; i < Math.Min(length, read); i++) samples[i] *= i / (float)length;
        }
        hasBegun = true;
        fixed (float* first = samples)
        {
            // If this went unnoticed, the loop that fills the sound card would never end.
            if (!SDL3.SDL_PutAudioStreamData(stream, (nint)first, read * sizeof(float))) throw new SdlException("The sound card takes no more of a sound");
        }
    }
}
