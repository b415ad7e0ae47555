using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Pawnhollow.Engine;
using SDL;

namespace Pawnhollow.Desktop;

/// <summary>Plays sounds with the sound card of this machine. Files are read and decoded on a thread of their own.</summary>
internal sealed unsafe partial class SdlAudioOutput : IAudioOutput
{
    /// <summary>Leaves room for several sounds at once, whose sum would be cut off at full strength.</summary>
    private const float Strength = 0.7f;

    private const int MillisecondsBetweenLooks = 50;

    /// <summary>The same while only music and the sea are heard, which have enough for longer.</summary>
    private const int MillisecondsOfMusic = 200;

    /// <summary>So many looks after the end all that was heard has faded.</summary>
    private const int LastLooks = 4;

    private readonly SDL_AudioDeviceID device;
    private readonly SDL_AudioDeviceID[] devices = Devices();
    private readonly Log log;
    private readonly Thread reader;
    private readonly AutoResetEvent wake = new(false);
    private readonly List<Voice> voices = [];
    private volatile bool isClosed;

    private SdlAudioOutput(SDL_AudioDeviceID device, Log log)
    {
        this.device = device;
        this.log = log;
        SDL3.SDL_SetAudioDeviceGain(device, Strength);
        reader = new Thread(Feed) { IsBackground = true, Name = "Sounds" };
        reader.Start();
    }

    /// <summary>Also false when others of this machine have gone: it does not tell which of them is heard.</summary>
    public bool AreThere => !devices.Except(Devices()).Any();

    /// <summary>Null while the machine has none.</summary>
    /// <param name="log">Hears of sounds that can't be played.</param>
    /// <param name="tells">Whether it hears, too, why there are none.</param>
    public static SdlAudioOutput? Find(Log log, bool tells)
    {
        if (SDL3.SDL_WasInit(SDL_InitFlags.SDL_INIT_AUDIO) != 0 || SDL3.SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
        {
            if (SDL3.SDL_GetCurrentAudioDriver() == "alsa") SetErrorHandler(&Ignore);
            var device = SDL3.SDL_OpenAudioDevice(SDL3.SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, null);
            if (device != 0) return new SdlAudioOutput(device, log);
        }
        if (tells) log.Info($"There is no sound until loudspeakers are found: {SDL3.SDL_GetError()}");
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
        // Whoever looks for others begins anew, also where the system would not tell that they have come back.
        SDL3.SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        wake.Dispose();
    }

    /// <summary>Otherwise each look of a Linux computer without a sound card would write eight lines to the terminal.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(byte* file, int line, byte* function, int error, byte* format)
    {
    }

    [LibraryImport("libasound.so.2", EntryPoint = "snd_lib_error_set_handler")]
    private static partial int SetErrorHandler(delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void> handler);

    private static SDL_AudioDeviceID[] Devices()
    {
        using var all = SDL3.SDL_GetAudioPlaybackDevices();
        return all is null ? [] : [.. Enumerable.Range(0, all.Count).Select(number => all[number])];
    }

    private void Feed()
    {
        var lastLooks = 0;
        while (!isClosed || (voices.Count > 0 && lastLooks++ < LastLooks))
        {
            Voice[] now;
            lock (voices) now = [.. voices];
            foreach (var voice in now)
            {
                if (!Feed(voice)) lock (voices) voices.Remove(voice);
            }
            wake.WaitOne(now.Length == 0 ? Timeout.Infinite : now.All(voice => voice.HasEnough) ? MillisecondsOfMusic : MillisecondsBetweenLooks);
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
            log.Error(exception, $"Playing the sound \"{voice.Sound.Name}\"");
        }
        voice.Close();
        return false;
    }
}
