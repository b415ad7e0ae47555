using System.Numerics;

namespace Pawnhollow.Framework;

/// <summary>Plays sound effects, and lowers music and ambience while important ones play (ducking).</summary>
public sealed class AudioSystem(Sounds sounds) : IUpdatable
{
    /// <summary>Seconds in which <see cref="Soften"/> lowers the audio players, and later raises them again.</summary>
    private const double SofteningTime = 0.3;

    private readonly List<AudioPlayer> players = [];
    private readonly List<Duck> ducks = [];

    /// <summary>Lowers all audio players until another one starts.</summary>
    private Duck? lastingDuck;

    /// <summary>The active players of music and ambience.</summary>
    public IReadOnlyList<AudioPlayer> AudioPlayers => players;

    /// <summary>The active player of the scene's music; null if it has none.</summary>
    public AudioPlayer? Music => players.Find(player => player.IsMusic);

    /// <summary>Share of their volume that music and ambience keep now, from 0 to 1. Less than 1 while something lowers them.</summary>
    public float ContextFactor => Math.Min(lastingDuck?.Factor ?? 1, ducks.Count == 0 ? 1 : ducks.Min(duck => duck.Factor));

    /// <summary>Plays a sound once, as loud as if it were at the camera. Does nothing if <paramref name="sound"/> is null.</summary>
    public IPlayingSound? PlayAtCamera(AudioEvent? sound) =>
        sound is null ? null : Play(sound, (clip, volume) => sounds.Play(clip, volume));

    /// <inheritdoc cref="PlayAtCamera(AudioEvent)"/>
    public void PlayAtCamera(string clip, float volume = 1) => PlayAtCamera(new AudioEvent(clip) { Volume = volume });

    /// <summary>Plays a sound once at a position in the world.</summary>
    public void PlayAtPoint(AudioEvent sound, Vector2 point) =>
        Play(sound, (clip, volume) => sounds.PlayAt(point, clip, volume));

    /// <inheritdoc cref="PlayAtPoint(AudioEvent, Vector2)"/>
    public void PlayAtPoint(string clip, Vector2 point, float volume = 1) => PlayAtPoint(new AudioEvent(clip) { Volume = volume }, point);

    /// <summary>
    /// Lowers all audio players, for example at the end of a scene, until another one starts or this is called with a factor of 1.
    /// </summary>
    public void AttenuateContext(float factor, double duration)
    {
        lastingDuck = factor == 1 ? null : new Duck(factor, duration);
        Attenuate(duration);
    }

    /// <summary>Lowers all audio players until the returned object is disposed, for example while a menu is open.</summary>
    /// <example><code>using var softened = audio.Soften(0.4f);</code></example>
    public IDisposable Soften(float factor)
    {
        var duck = new Duck(factor, SofteningTime);
        return new HoldCounter(() =>
        {
            if (!ducks.Remove(duck)) ducks.Add(duck);
            Attenuate(SofteningTime);
        }).Take();
    }

    internal void Register(AudioPlayer player)
    {
        var ended = lastingDuck;
        lastingDuck = null;
        players.Add(player);
        player.Attenuate(ContextFactor, 0);
        if (ended is not null) Attenuate(ended.Duration);
    }

    internal void Unregister(AudioPlayer player) => players.Remove(player);

    void IUpdatable.Update()
    {
        var ended = ducks.Find(duck => duck.HasEnded);
        if (ended is null) return;
        ducks.RemoveAll(duck => duck.HasEnded);
        Attenuate(ended.Duration);
    }

    private IPlayingSound? Play(AudioEvent sound, Func<string, float, IPlayingSound> play)
    {
        if (!sound.Enabled) return null;
        var playing = sound.Clip is { } clip ? play(clip, sound.Volume) : null;
        if (!sound.AttenuateContext) return playing;
        if (playing is null)
        {
            AttenuateContext(sound.AttenuateContextFactor, sound.AttenuateContextDuration);
            return null;
        }
        ducks.Add(new Duck(sound.AttenuateContextFactor, sound.AttenuateContextDuration, playing));
        Attenuate(sound.AttenuateContextDuration);
        return playing;
    }

    private void Attenuate(double duration)
    {
        foreach (var player in players.ToArray()) player.Attenuate(ContextFactor, duration);
    }

    /// <summary>One reason to lower the audio players. If it belongs to a sound, it ends with that sound.</summary>
    private sealed class Duck(float factor, double duration, IPlayingSound? sound = null)
    {
        public float Factor => factor;

        public double Duration => duration;

        public bool HasEnded => sound is { HasEnded: true };
    }
}
