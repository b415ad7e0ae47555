namespace Pawnhollow.Framework;

/// <summary>
/// Plays music or the sounds of a place: one piece over and over, or one of several with a silence between them. It makes room for
/// sounds that matter; its own volume is not touched by that.
/// </summary>
public sealed class AudioPlayer : Component
{
    /// <summary>In seconds: so softly one piece of music makes room for the next.</summary>
    public const double FadeTime = 0.5;

    [Inject(Optional = true)] private AudioSystem? audio = null;
    private SoundSource? source;
    private float soundVolume = 1;
    private float contextFactor = 1;
    private Routine? attenuation;
    private Routine? playing;

    /// <summary>The sounds to choose from, by their names in the catalogue.</summary>
    public IReadOnlyList<string> Sounds { get; init; } = [];

    /// <summary>Whether it begins by itself when its object wakes.</summary>
    public bool PlaysFromStart { get; init; } = true;

    /// <summary>Whether another sound follows. Switched off, the one that plays is the last.</summary>
    public bool Loops { get; set; } = true;

    /// <summary>The seconds of silence before a sound, more or less.</summary>
    public float BreathSilence { get; init; }

    /// <summary>How much longer or shorter a silence can be.</summary>
    public float BreathSilenceVariance { get; init; }

    /// <summary>Whether there is a silence before the first sound, too.</summary>
    public bool BreathSilenceOnAwake { get; init; }

    /// <summary>From 0 to 1; it can change while it plays.</summary>
    public float Volume
    {
        get;
        set
        {
            field = value;
            UpdateVolume();
        }
    } = 1;

    private SoundSource Source => source ??= GameObject.AddComponent(new SoundSource { FadeTime = FadeTime });

    /// <summary>Plays one sound over and over, without a seam.</summary>
    public void Loop(AudioEvent sound)
    {
        Stop();
        if (sound is { Enabled: true, Clip: { } clip }) Begin(clip, sound.Volume, isLoop: true);
    }

    /// <summary>Begins with a silence, then plays its own sounds.</summary>
    public void Play() => Play(true);

    public void Stop()
    {
        playing?.Stop();
        source?.Stop();
    }

    /// <summary>Grows louder or softer.</summary>
    public Task Fade(float volume, double seconds, Ease ease = Ease.Linear, CancellationToken token = default)
    {
        var (from, to) = (Volume, Math.Clamp(volume, 0, 1));
        return GameObject.Play(seconds, ease, t => Volume = Tweens.Lerp(from, to, t), token, true);
    }

    protected override void OnEnabled()
    {
        audio?.Register(this);
        if (PlaysFromStart && Sounds.Count > 0) Play(BreathSilenceOnAwake);
    }

    protected override void OnDisabled()
    {
        audio?.Unregister(this);
        Stop();
    }

    /// <summary>Leaves only a part of its volume.</summary>
    internal void Attenuate(float factor, double seconds)
    {
        attenuation?.Stop();
        if (contextFactor == factor) return;
        if (seconds <= 0)
        {
            contextFactor = factor;
            UpdateVolume();
            return;
        }
        var from = contextFactor;
        attenuation = Run(async () => await RealTween(seconds, Ease.Linear, t =>
        {
            contextFactor = Tweens.Lerp(from, factor, t);
            UpdateVolume();
        }));
    }

    private void Play(bool breathes)
    {
        Stop();
        if (Sounds.Count == 0 || !IsActive) return;
        if (Sounds.Count == 1 && Loops && !breathes && BreathSilence + BreathSilenceVariance <= 0) playing = Run(PlayRounds);
        else playing = Run(() => PlayAll(breathes));
    }

    /// <summary>Sounds take their time also while the game rests, and so do the silences between them.</summary>
    private async Task PlayAll(bool breathes)
    {
        do
        {
            if (breathes) await RealSeconds(GenerateBreathSilence());
            Begin(Game.Random.Pick(Sounds), 1, isLoop: false);
            await RealSeconds(Source.Length);
            breathes = true;
        }
        while (Loops);
    }

    /// <summary>One sound without a seam. When no other round shall follow, it has faded by the end of this one.</summary>
    private async Task PlayRounds()
    {
        Begin(Sounds[0], 1, isLoop: true);
        await RealSeconds(Math.Max(0, Source.Length - FadeTime));
        while (Loops) await RealSeconds(Source.Length);
        Source.Stop();
    }

    private float GenerateBreathSilence()
    {
        var (less, more) = (Game.Random.Float(0, BreathSilenceVariance), Game.Random.Float(0, BreathSilenceVariance));
        return Math.Max(0, Game.Random.Float(BreathSilence - less, BreathSilence + more));
    }

    private void Begin(string clip, float ownVolume, bool isLoop)
    {
        (Source.Name, Source.Loop, soundVolume) = (clip, isLoop, ownVolume);
        UpdateVolume();
        Source.Play();
    }

    private void UpdateVolume()
    {
        if (source is not null) source.Volume = Volume * soundVolume * contextFactor;
    }
}
