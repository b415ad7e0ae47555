using System.Numerics;

namespace Pawnhollow.Framework;

/// <summary>Plays the sounds of the game, and lets music and the sounds of the place make room for those that matter.</summary>
public sealed class AudioSystem(Sounds sounds) : IStepped
{
    private readonly List<AudioPlayer> players = [];
    private readonly List<Duck> ducks = [];

    /// <summary>The music and the sounds of the place that play now. The music is on an object named "Music".</summary>
    public IReadOnlyList<AudioPlayer> AudioPlayers => players;

    /// <summary>How much of their volume is left to the players now, from 0 to 1.</summary>
    public float ContextFactor => ducks.Count == 0 ? 1 : ducks.Min(duck => duck.Factor);

    /// <summary>Plays a sound once, as loud as if the child stood beside it.</summary>
    public void PlayAtCamera(AudioEvent sound) => Play(sound, (clip, volume) => sounds.Play(clip, volume));

    /// <inheritdoc cref="PlayAtCamera(AudioEvent)"/>
    public void PlayAtCamera(string clip, float volume = 1) => PlayAtCamera(new AudioEvent(clip) { Volume = volume });

    /// <summary>Plays a sound once at a place in the world.</summary>
    public void PlayAtPoint(AudioEvent sound, Vector2 point) =>
        Play(sound, (clip, volume) => sounds.PlayAt(point, clip, volume));

    /// <inheritdoc cref="PlayAtPoint(AudioEvent, Vector2)"/>
    public void PlayAtPoint(string clip, Vector2 point, float volume = 1) => PlayAtPoint(new AudioEvent(clip) { Volume = volume }, point);

    /// <summary>
    /// Makes all players softer, as when the child leaves a place, until the next music begins or somebody asks for a factor of 1.
    /// </summary>
    public void AttenuateContext(float factor, double duration)
    {
        ducks.RemoveAll(duck => duck.Sound is null);
        if (factor != 1) ducks.Add(new Duck(factor, duration, null));
        Attenuate(duration);
    }

    internal void Register(AudioPlayer player)
    {
        var ended = ducks.Find(duck => duck.Sound is null);
        ducks.RemoveAll(duck => duck.Sound is null);
        players.Add(player);
        player.Attenuate(ContextFactor, 0);
        if (ended is not null) Attenuate(ended.Duration);
    }

    internal void Unregister(AudioPlayer player) => players.Remove(player);

    void IStepped.Step()
    {
        var ended = ducks.Find(duck => duck.Sound is { HasEnded: true });
        if (ended is null) return;
        ducks.RemoveAll(duck => duck.Sound is { HasEnded: true });
        Attenuate(ended.Duration);
    }

    private void Play(AudioEvent sound, Func<string, float, IPlayingSound> play)
    {
        if (!sound.Enabled) return;
        var playing = sound.Clip is { } clip ? play(clip, sound.Volume) : null;
        if (!sound.AttenuateContext) return;
        if (playing is null)
        {
            AttenuateContext(sound.AttenuateContextFactor, sound.AttenuateContextDuration);
            return;
        }
        ducks.Add(new Duck(sound.AttenuateContextFactor, sound.AttenuateContextDuration, playing));
        Attenuate(sound.AttenuateContextDuration);
    }

    private void Attenuate(double duration)
    {
        foreach (var player in players.ToArray()) player.Attenuate(ContextFactor, duration);
    }

    /// <summary>Makes the players softer as long as its sound is heard.</summary>
    private sealed record Duck(float Factor, double Duration, IPlayingSound? Sound);
}
