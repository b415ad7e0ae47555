namespace Pawnhollow.Engine;

/// <summary>
/// A sound that belongs to its object, such as the music of a place or the creaking of a gate. It falls silent when the object
/// sleeps. Its volume acts on all that it plays, also on what has begun.
/// </summary>
public sealed class SoundSource : Component
{
    private readonly List<(IPlayingSound Playing, float Volume)> once = [];
    private IPlayingSound? main;

    public SoundSource(string? name = null) => Name = name;

    /// <summary>The sound by its name in the catalogue, or null. Another one ends what is played, and waits to be started.</summary>
    public string? Name
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Stop();
        }
    }

    /// <summary>The same as an object, for those who exchange it, such as a word that is spoken in another language.</summary>
    public Sound? Sound { get => Name is null ? null : Game.Content.Get<Sound>(Name); set => Name = value?.Name; }

    /// <summary>From 0 to 1.</summary>
    public float Volume
    {
        get;
        set
        {
            // With the few frames of a game at rest one would hear it fade in steps.
            if (value != field && IsPlaying) Game.Display.IncrementalRenderer.Wake();
            field = value;
            if (main is not null) main.Volume = value;
            foreach (var (playing, own) in once) playing.Volume = value * own;
        }
    } = 1;

    /// <summary>Over and over, without a seam.</summary>
    public bool Loop { get; set; }

    /// <summary>How many seconds it takes to fall silent before its end. Music needs more of them than the creaking of a gate.</summary>
    public double FadeTime { get; init; } = Sound.ShortFade;

    /// <summary>Begins by itself whenever the object wakes.</summary>
    public bool PlaysFromStart { get; set; }

    public bool IsPlaying => main is { HasEnded: false };

    /// <summary>How many seconds its sound takes.</summary>
    public double Length => Name is null ? 0 : Game.Content.Get<Sound>(Name).Length;

    /// <summary>From the beginning.</summary>
    public void Play()
    {
        Stop();
        if (Name is not null && IsActive) main = Game.Sounds.Play(Game.Content.Get<Sound>(Name), Volume, 0, Loop);
    }

    /// <summary>Plays a sound once beside its own.</summary>
    public void PlayOnce(Sound sound, float volume = 1)
    {
        if (!IsActive) return;
        once.RemoveAll(static one => one.Playing.HasEnded);
        once.Add((Game.Sounds.Play(sound, Volume * volume, 0, false), volume));
    }

    public void Stop()
    {
        main?.Stop(FadeTime);
        main = null;
    }

    protected override void OnEnabled()
    {
        if (PlaysFromStart) Play();
    }

    protected override void OnDisabled()
    {
        Stop();
        foreach (var (playing, _) in once) playing.Stop();
        once.Clear();
    }
}
