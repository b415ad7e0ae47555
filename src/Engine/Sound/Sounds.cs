using System.Collections.Concurrent;
using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>
/// Finds the sounds that ship and plays them. What is played here belongs to the game: it is heard to its end, even if the one
/// who asked for it is gone. What belongs to an object is played by a <see cref="SoundSource"/>.
/// </summary>
public sealed class Sounds
{
    /// <summary>A name without a folder is that of an effect.</summary>
    private const string Effects = "effects";

    private static readonly string[] Endings = [".ogg", ".mp3", ".wav"];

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
        game.Content.AddLoader(Find, name => PathOf(name) + string.Join(" or ", Endings));
        game.Content.AddStandIn(Sound.Silence);
        game.Input.Sounded += PlayIfThere;
    }

    /// <summary>Where it is heard. The window brings loudspeakers; without them there is silence. What plays moves along to another one.</summary>
    public ISoundDevice Device
    {
        get;
        set
        {
            field = value;
            mixer.MoveTo(value);
        }
    }

    /// <summary>How loud the sounds of a folder are heard, such as "music", from 0 to 1.</summary>
    public float VolumeOf(string folder) => mixer.VolumeOf(folder);

    /// <summary>Acts at once, also on what is being played.</summary>
    public void SetVolume(string folder, float volume) => mixer.SetVolume(folder, volume);

    /// <summary>Reads sounds on other threads, so that they are there when they are first played.</summary>
    public Task Load(IEnumerable<string> names) => game.RunInBackground(() => Parallel.ForEach(names, name => Find(name)));

    /// <summary>Reads all effects on other threads.</summary>
    public Task LoadEffects()
    {
        var effects = Path.Combine(folder, Effects);
        return Directory.Exists(effects) ? Load(Directory.GetFiles(effects).Select(Path.GetFileNameWithoutExtension)!) : Task.CompletedTask;
    }

    /// <summary>Null when there is none. A damaged file is a line in the log, and silence.</summary>
    public Sound? Find(string name) => sounds.GetOrAdd(name, _ => new Lazy<Sound?>(() => Read(name))).Value;

    /// <summary>Plays a sound once, as if the child stood beside it.</summary>
    public IPlayingSound Play(string name, float volume = 1) => Play(game.Content.Get<Sound>(name), volume);

    /// <inheritdoc cref="Play(string, float)"/>
    public IPlayingSound Play(Sound sound, float volume = 1) => Play(sound, volume, 0, false);

    /// <summary>Plays a sound once where it happens: to the left or to the right, and softer out of view.</summary>
    public IPlayingSound PlayAt(Vector2 point, string name, float volume = 1) => PlayAt(point, game.Content.Get<Sound>(name), volume);

    /// <inheritdoc cref="PlayAt(Vector2, string, float)"/>
    public IPlayingSound PlayAt(Vector2 point, Sound sound, float volume = 1)
    {
        if (game.Display.Camera is not { } camera) return Play(sound, volume);
        var view = camera.View;
        var away = (point - new Vector2(view.MidX, view.MidY)) / new Vector2(view.Width / 2, view.Height / 2);
        // As loud as it is anywhere in view, half as loud one view farther away.
        var distance = Math.Max(Math.Max(MathF.Abs(away.X), MathF.Abs(away.Y)) - 1, 0) / 2;
        return Play(sound, volume / (1 + distance * distance), Math.Clamp(away.X, -1, 1) / 2, false);
    }

    internal IPlayingSound Play(Sound sound, float volume, float balance, bool loop) =>
        mixer.Play(Device, sound.Name.Contains('/') ? sound.Name[..sound.Name.IndexOf('/')] : Effects, sound, volume, balance, loop);

    /// <summary>Plays an effect if there is one. Controls may name sounds that do not exist.</summary>
    private void PlayIfThere(string name)
    {
        if (Find(name) is { } sound) Play(sound);
    }

    private Sound? Read(string name)
    {
        var path = Endings.Select(ending => PathOf(name) + ending).FirstOrDefault(File.Exists);
        if (path is null) return null;
        try
        {
            using var file = File.OpenRead(path);
            return VorbisFile.LengthOf(file) is { } length ? new Sound(name, () => File.OpenRead(path), length) : new Sound(name, () => File.OpenRead(path));
        }
        catch (Exception exception)
        {
            game.Log.Error(exception, $"The sound \"{name}\" from {path}");
            return Sound.Silence(name);
        }
    }

    private string PathOf(string name) => Path.Combine(folder, name.Contains('/') ? name : $"{Effects}/{name}");
}
