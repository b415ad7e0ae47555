using System.Collections.Concurrent;
using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>
/// Loads and plays the sounds in assets/sounds. Sounds started here play to their end, even if the object that started them is
/// destroyed. For sounds that belong to an object, use <see cref="SoundSource"/>.
/// </summary>
public sealed class Sounds
{
    /// <summary>Folder of the sounds whose name contains no folder.</summary>
    private const string Effects = "effects";

    private static readonly string[] Extensions = [".ogg", ".mp3", ".wav"];

    private readonly Game game;
    private readonly string folder;
    private readonly ConcurrentDictionary<string, Lazy<Sound?>> sounds = new();
    private readonly SoundMixer mixer;

    internal Sounds(Game game)
    {
        this.game = game;
        folder = Path.Combine(game.Settings.AssetsFolder, "sounds");
        mixer = new SoundMixer(game.Clock);
        Device = new SilentDevice(game.Clock);
        game.Content.AddLoader(Find, name => PathOf(name) + string.Join(" or ", Extensions));
        game.Content.AddPlaceholder(Sound.Silence);
        game.Input.SoundRequested += PlayIfThere;
    }

    /// <summary>
    /// The output for all sounds, silent until the window sets audio hardware. After a change, playing sounds continue on the new
    /// output.
    /// </summary>
    public ISoundDevice Device
    {
        get;
        set
        {
            field = value;
            mixer.MoveTo(value);
        }
    }

    /// <summary>Volume setting of a folder such as "music", 0 to 1.</summary>
    public float VolumeOf(string folder) => mixer.VolumeOf(folder);

    /// <summary>Sets the volume of a folder, 0 to 1. Also applies to sounds that are already playing.</summary>
    public void SetVolume(string folder, float volume) => mixer.SetVolume(folder, volume);

    /// <summary>Loads sounds on other threads, so that their first playback is not delayed.</summary>
    public Task Load(IEnumerable<string> names) => game.RunInBackground(() => Parallel.ForEach(names, name => Find(name)));

    /// <summary>Loads all effects on other threads.</summary>
    public Task LoadEffects()
    {
        var effects = Path.Combine(folder, Effects);
        return Directory.Exists(effects) ? Load(Directory.GetFiles(effects).Select(Path.GetFileNameWithoutExtension)!) : Task.CompletedTask;
    }

    /// <summary>Returns null if there is no such file. A damaged file is logged and replaced by silence.</summary>
    public Sound? Find(string name) => sounds.GetOrAdd(name, _ => new Lazy<Sound?>(() => Read(name))).Value;

    /// <summary>Plays a sound once, centred and independent of the camera.</summary>
    public IPlayingSound Play(string name, float volume = 1) => Play(game.Content.Get<Sound>(name), volume);

    /// <inheritdoc cref="Play(string, float)"/>
    public IPlayingSound Play(Sound sound, float volume = 1) => Play(sound, volume, 0, false);

    /// <summary>Plays a sound once at a point in the world: panned to the left or right, and quieter outside the view.</summary>
    public IPlayingSound PlayAt(Vector2 point, string name, float volume = 1) => PlayAt(point, game.Content.Get<Sound>(name), volume);

    /// <inheritdoc cref="PlayAt(Vector2, string, float)"/>
    public IPlayingSound PlayAt(Vector2 point, Sound sound, float volume = 1)
    {
        if (game.Display.Camera is not { } camera) return Play(sound, volume);
        var view = camera.View;
        var away = (point - new Vector2(view.MidX, view.MidY)) / new Vector2(view.Width / 2, view.Height / 2);
        // Full volume anywhere in view, half of it one view size outside.
        var distance = Math.Max(Math.Max(MathF.Abs(away.X), MathF.Abs(away.Y)) - 1, 0) / 2;
        return Play(sound, volume / (1 + distance * distance), Math.Clamp(away.X, -1, 1) / 2, false);
    }

    internal IPlayingSound Play(Sound sound, float volume, float balance, bool loop) =>
        mixer.Play(Device, sound.Name.Contains('/') ? sound.Name[..sound.Name.IndexOf('/')] : Effects, sound, volume, balance, loop);

    /// <summary>Plays a sound if it exists. Controls may name sounds that don't, so a missing one is no error.</summary>
    private void PlayIfThere(string name)
    {
        if (Find(name) is { } sound) Play(sound);
    }

    private Sound? Read(string name)
    {
        var path = Extensions.Select(ending => PathOf(name) + ending).FirstOrDefault(File.Exists);
        if (path is null) return null;
        try
        {
            using var file = File.OpenRead(path);
            return VorbisFile.LengthOf(file) is { } length ? new Sound(name, () => File.OpenRead(path), length) : new Sound(name, () => File.OpenRead(path));
        }
        catch (Exception exception)
        {
            game.Log.Error(exception, $"Could not load the sound \"{name}\" from {path}. It stays silent");
            return Sound.Silence(name);
        }
    }

    private string PathOf(string name) => Path.Combine(folder, name.Contains('/') ? name : $"{Effects}/{name}");
}
