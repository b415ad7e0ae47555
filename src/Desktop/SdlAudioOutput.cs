using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;

namespace Pawnhollow.Desktop;

/// <summary>Plays sounds on the sound card. Reads and decodes files on its own thread.</summary>
internal sealed unsafe partial class SdlAudioOutput : IAudioOutput
{
    /// <summary>Master volume. Below 1, so that several simultaneous sounds don't clip.</summary>
    private const float MasterVolume = 0.7f;

    /// <summary>Milliseconds between two updates while short sounds play.</summary>
    private const int UpdateMilliseconds = 50;

    /// <summary>Milliseconds between two updates while only music and ambient sounds play, which have enough samples buffered.</summary>
    private const int MusicUpdateMilliseconds = 200;

    /// <summary>Number of updates after <see cref="Dispose"/>, enough for all sounds to fade out.</summary>
    private const int FadeOutUpdates = 4;

    private readonly SDL_AudioDeviceID device;
    private readonly SDL_AudioDeviceID[] devices = GetDevices();
    private readonly Log log;
    private readonly Thread reader;
    private readonly AutoResetEvent wake = new(false);
    private readonly List<Voice> voices = [];
    private volatile bool isClosed;

    private SdlAudioOutput(SDL_AudioDeviceID device, Log log)
    {
        this.device = device;
        this.log = log;
        SDL3.SDL_SetAudioDeviceGain(device, MasterVolume);
        reader = new Thread(Feed) { IsBackground = true, Name = "Sounds" };
        reader.Start();
    }

    /// <summary>
    /// Whether all sound devices are still connected. Also false if an unused one was removed, because SDL does not tell which one plays.
    /// </summary>
    public bool IsConnected => !devices.Except(GetDevices()).Any();

    /// <summary>Opens the default sound device. Returns null if there is none.</summary>
    /// <param name="log">Receives errors about sounds that can't be played.</param>
    /// <param name="logsReason">Whether to log the reason if there is no sound device.</param>
    public static SdlAudioOutput? Find(Log log, bool logsReason)
    {
        if (SDL3.SDL_WasInit(SDL_InitFlags.SDL_INIT_AUDIO) != 0 || SDL3.SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
        {
            if (SDL3.SDL_GetCurrentAudioDriver() == "alsa") SetErrorHandler(&Ignore);
            var device = SDL3.SDL_OpenAudioDevice(SDL3.SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, null);
            if (device != 0) return new SdlAudioOutput(device, log);
        }
        if (logsReason) log.Info($"No sound device found. The game is silent until one is connected: {SDL3.SDL_GetError()}");
        return null;
    }

    public IPlayingSound Play(Sound sound, float volume, float balance, bool loop, double from)
    {
        var voice = new Voice(device, sound, volume, balance, loop, from, () => wake.Set());
        lock (voices) voices.Add(voice);
        wake.Set();
        return voice;
    }

    public void Pause(bool value)
    {
        if (value) SDL3.SDL_PauseAudioDevice(device);
        else SDL3.SDL_ResumeAudioDevice(device);
    }

    public void Dispose()
    {
        lock (voices)
        {
            foreach (var voice in voices) voice.Stop(Sound.ShortFade);
        }
        isClosed = true;
        wake.Set();
        reader.Join();
        SDL3.SDL_CloseAudioDevice(device);
        // Shut down the audio subsystem, so that the next search detects devices again: some systems don't report reconnected ones.
        SDL3.SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        wake.Dispose();
    }

    /// <summary>Suppresses ALSA error messages. Without a sound card, each search would write eight lines to the terminal.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(byte* file, int line, byte* function, int error, byte* format)
    {
    }

    [LibraryImport("libasound.so.2", EntryPoint = "snd_lib_error_set_handler")]
    private static partial int SetErrorHandler(delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void> handler);

    private static SDL_AudioDeviceID[] GetDevices()
    {
        using var all = SDL3.SDL_GetAudioPlaybackDevices();
        return all is null ? [] : [.. Enumerable.Range(0, all.Count).Select(number => all[number])];
    }

    private void Feed()
    {
        var updatesAfterClose = 0;
        while (!isClosed || (voices.Count > 0 && updatesAfterClose++ < FadeOutUpdates))
        {
            Voice[] now;
            lock (voices) now = [.. voices];
            foreach (var voice in now)
            {
                if (!Feed(voice)) lock (voices) voices.Remove(voice);
            }
            wake.WaitOne(now.Length == 0 ? Timeout.Infinite : now.All(voice => voice.HasMoreSamples) ? MusicUpdateMilliseconds : UpdateMilliseconds);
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
            log.Error(exception, $"Playing the sound \"{voice.Sound.Name}\" failed");
        }
        voice.Close();
        return false;
    }
}
