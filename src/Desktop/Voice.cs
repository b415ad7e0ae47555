using Pawnhollow.Engine;
using SDL;

namespace Pawnhollow.Desktop;

/// <summary>One sound on its way to the loudspeakers.</summary>
internal sealed unsafe class Voice(SDL_AudioDeviceID device, Sound sound, float volume, float balance, bool loop) : IPlayingSound
{
    /// <summary>So many seconds are ready before they are heard; a slow moment of the machine makes no gap.</summary>
    private const double Ahead = 0.5;

    /// <summary>What loops has no beginning, so that it is led in; without this there would be a click.</summary>
    private const double FadeIn = 0.03;

    private readonly Lock gate = new();
    private SoundReader? reader;
    private SDL_AudioStream* stream;
    private float[] samples = [];
    private bool hasBegun;
    private bool isComplete;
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

    /// <summary>Its thread lets it fade and puts it away, within a moment.</summary>
    public void Stop() => hasEnded = true;

    /// <summary>Reads as much as is needed for the next moment. False when the sound is over.</summary>
    public bool Feed()
    {
        if (hasEnded || sound.Length <= 0) return false;
        reader ??= Open();
        var moment = reader.Channels * sizeof(float);
        while (!isComplete && SDL3.SDL_GetAudioStreamQueued(stream) < Ahead * reader.Rate * moment) Read();
        return !isComplete || SDL3.SDL_GetAudioStreamAvailable(stream) > 0;
    }

    /// <summary>Puts it away. What can still be heard fades first, so that it ends without a click.</summary>
    public void Close()
    {
        hasEnded = true;
        if (stream is not null && SDL3.SDL_GetAudioStreamDevice(stream) != 0 && SDL3.SDL_GetAudioStreamAvailable(stream) > 0)
            Loudspeakers.FadeOut(share => SDL3.SDL_SetAudioStreamGain(stream, Volume * share));
        lock (gate)
        {
            if (stream is not null) SDL3.SDL_DestroyAudioStream(stream);
            stream = null;
        }
        reader?.Dispose();
        reader = null;
    }

    private SoundReader Open()
    {
        var opened = sound.Read();
        samples = new float[opened.Rate / 10 * opened.Channels];
        var format = new SDL_AudioSpec { format = SDL3.SDL_AUDIO_F32, channels = opened.Channels, freq = opened.Rate };
        lock (gate)
        {
            stream = SDL3.SDL_CreateAudioStream(&format, null);
            SDL3.SDL_SetAudioStreamGain(stream, Volume);
            if (!hasEnded && !SDL3.SDL_BindAudioStream(device, stream)) throw new SdlException("The sound card takes no more sounds");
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
        if (loop && !hasBegun)
        {
            var length = (int)(FadeIn * reader.Rate) * reader.Channels;
            for (var i = 0; i < Math.Min(length, read); i++) samples[i] *= i / (float)length;
        }
        hasBegun = true;
        fixed (float* first = samples) SDL3.SDL_PutAudioStreamData(stream, (nint)first, read * sizeof(float));
    }
}
