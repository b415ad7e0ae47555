namespace Pawnhollow.Engine;

/// <summary>
/// Plays the sound of an object, such as the music of a location or the creaking of a gate. Stops when the object is deactivated. A
/// change of <see cref="Volume"/> also applies to sounds that are already playing.
/// </summary>
public sealed class SoundSource : Component
{
    private readonly List<(IPlayingSound Playing, float Volume)> once = [];
    private IPlayingSound? main;

    public SoundSource(string? name = null) => Name = name;

    /// <summary>
    /// Catalogue name of the sound, or null. A change stops the current sound; call <see cref="Play"/> to start the new one.
    /// </summary>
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

    /// <summary>The sound called <see cref="Name"/>. Set it to exchange the sound, for example for speech in another language.</summary>
    public Sound? Sound { get => Name is null ? null : Game.Content.Get<Sound>(Name); set => Name = value?.Name; }

    /// <summary>0 to 1.</summary>
    public float Volume
    {
        get;
        set
        {
            // At the idle frame rate, a fade would be heard in steps.
            if (value != field && IsPlaying) Game.Display.IncrementalRenderer.EndIdle();
            field = value;
            if (main is not null) main.Volume = value;
            foreach (var (playing, own) in once) playing.Volume = value * own;
        }
    } = 1;

    /// <summary>Repeats the sound without a gap.</summary>
    public bool Loop { get; set; }

    /// <summary>Fade-out time in seconds when the sound is stopped. Music needs a longer one than the creaking of a gate.</summary>
    public double FadeTime { get; init; } = Sound.ShortFade;

    /// <summary>Plays the sound whenever the component is enabled.</summary>
    public bool PlaysFromStart { get; set; }

    public bool IsPlaying => main is { HasEnded: false };

    /// <summary>Length of the sound in seconds, 0 without a sound.</summary>
    public double Length => Name is null ? 0 : Game.Content.Get<Sound>(Name).Length;

    /// <summary>Plays the sound from the beginning, if the component is active.</summary>
    public void Play()
    {
        Stop();
        if (Name is not null && IsActive) main = Game.Sounds.Play(Game.Content.Get<Sound>(Name), Volume, 0, Loop);
    }

    /// <summary>Plays another sound once, without stopping the main one.</summary>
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
