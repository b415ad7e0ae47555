using Pawnhollow.Engine;
using SDL;

namespace Pawnhollow.Desktop;

/// <summary>Plays sounds with the sound card of this machine. Files are read and decoded on a thread of their own.</summary>
internal sealed unsafe class Loudspeakers : ISoundDevice, IDisposable
{
    /// <summary>Leaves room for several sounds at once, whose sum would be cut off at full strength.</summary>
    private const float Strength = 0.7f;

    private const int MillisecondsBetweenLooks = 50;

    private readonly SDL_AudioDeviceID device;
    private readonly Log log;
    private readonly Thread reader;
    private readonly AutoResetEvent wake = new(false);
    private readonly List<Voice> voices = [];
    private volatile bool isClosed;

    private Loudspeakers(SDL_AudioDeviceID device, Log log)
    {
        this.device = device;
        this.log = log;
        SDL3.SDL_SetAudioDeviceGain(device, Strength);
        reader = new Thread(Feed) { IsBackground = true, Name = "Sounds" };
        reader.Start();
    }

    /// <summary>Null on a machine without a sound card: the game plays on in silence.</summary>
    public static Loudspeakers? Find(Log log)
    {
        if (SDL3.SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
        {
            var device = SDL3.SDL_OpenAudioDevice(SDL3.SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, null);
            if (device != 0) return new Loudspeakers(device, log);
        }
        log.Info($"There is no sound: {SDL3.SDL_GetError()}");
        return null;
    }

    public IPlayingSound Play(Sound sound, float volume, float balance, bool loop)
    {
        var voice = new Voice(device, sound, volume, balance, loop);
        lock (voices) voices.Add(voice);
        wake.Set();
        return voice;
    }

    /// <summary>Holds everything where it is, such as while the window is put away.</summary>
    public void Pause(bool value)
    {
        if (value) SDL3.SDL_PauseAudioDevice(device);
        else SDL3.SDL_ResumeAudioDevice(device);
    }

    /// <summary>Takes some hundredths of a second.</summary>
    public static void FadeOut(Action<float> turnDown)
    {
        for (var share = 0.75f; share >= 0; share -= 0.25f)
        {
            turnDown(share);
            Thread.Sleep(8);
        }
    }

    public void Dispose()
    {
        FadeOut(share => SDL3.SDL_SetAudioDeviceGain(device, Strength * share));
        SDL3.SDL_CloseAudioDevice(device);
        isClosed = true;
        wake.Set();
        reader.Join();
        wake.Dispose();
    }

    private void Feed()
    {
        while (!isClosed)
        {
            Voice[] now;
            lock (voices) now = [.. voices];
            foreach (var voice in now)
            {
                if (!Feed(voice)) lock (voices) voices.Remove(voice);
            }
            wake.WaitOne(now.Length > 0 ? MillisecondsBetweenLooks : Timeout.Infinite);
        }
        foreach (var voice in voices) voice.Close();
    }

    private bool Feed(Voice voice)
    {
        try
        {
            if (voice.Feed()) return true;
        }
        catch (Exception exception)
        {
            log.Fail(exception, $"Playing the sound \"{voice.Sound.Name}\"");
        }
        voice.Close();
        return false;
    }
}
