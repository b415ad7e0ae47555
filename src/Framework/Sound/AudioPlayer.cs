namespace Pawnhollow.Framework;

/// <summary>
/// Plays music or ambience: one sound in a loop, or random ones with silence in between. <see cref="AudioSystem"/> lowers it while
/// important sounds play; <see cref="Volume"/> does not change then.
/// </summary>
public sealed class AudioPlayer : Component
{
    /// <summary>Fade-out time in seconds when the music or ambience stops or is replaced.</summary>
    public const double FadeTime = 0.5;

    [Inject(Optional = true)] private AudioSystem? audio = null;
    private SoundSource? source;
    private float soundVolume = 1;
    private float contextFactor = 1;
    private Routine? attenuation;
    private Routine? playing;

    /// <summary>Names of the sounds in the content catalogue, of which one is picked at random.</summary>
    public IReadOnlyList<string> Sounds { get; init; } = [];

    /// <summary>Whether this is the music of the scene, which other music can replace for a while.</summary>
    public bool IsMusic { get; init; }

    /// <summary>Whether another sound follows. If this is set to false, the current sound is the last.</summary>
    public bool Loops { get; set; } = true;

    /// <summary>Average silence before a sound, in seconds.</summary>
    public float BreathSilence { get; init; }

    /// <summary>Largest deviation from <see cref="BreathSilence"/>, in seconds.</summary>
    public float BreathSilenceVariance { get; init; }

    /// <summary>Whether the sounds start when the component is enabled. Otherwise, <see cref="Play()"/> starts them.</summary>
    public bool PlaysFromStart { get; init; } = true;

    /// <summary>Whether there is a silence before the first sound too.</summary>
    public bool BreathSilenceOnAwake { get; init; }

    /// <summary>From 0 to 1. Can be changed while a sound plays.</summary>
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

    /// <summary>Plays a sound in a seamless loop, in place of the current one.</summary>
    public void Loop(AudioEvent sound)
    {
        Stop();
        if (sound is { Enabled: true, Clip: { } clip }) StartSound(clip, sound.Volume, isLoop: true);
    }

    /// <summary>Plays <see cref="Sounds"/>, starting with a silence, if the component is active.</summary>
    public void Play() => Play(startsWithSilence: true);

    public void Stop()
    {
        playing?.Stop();
        source?.Stop();
    }

    public Task Fade(float volume, double seconds, Ease ease = Ease.Linear)
    {
        var (from, to) = (Volume, Math.Clamp(volume, 0, 1));
        return GameObject.Play(seconds, ease, t => Volume = Tweens.Lerp(from, to, t), default, true);
    }

    /// <summary>Fades to a share of <see cref="Volume"/>, until the <see cref="AudioSystem"/> lowers or raises all players.</summary>
    public void Attenuate(float factor, double seconds)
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

    protected override void OnEnabled()
    {
        audio?.Register(this);
        if (PlaysFromStart) Play(BreathSilenceOnAwake);
    }

    protected override void OnDisabled()
    {
        audio?.Unregister(this);
        Stop();
    }

    private void Play(bool startsWithSilence)
    {
        if (Sounds.Count == 0 || !IsActive) return;
        Stop();
        var isSeamless = Sounds.Count == 1 && Loops && BreathSilence + BreathSilenceVariance <= 0;
        playing = Run(isSeamless ? PlayLoop : () => PlaySequence(startsWithSilence));
    }

    /// <summary>Plays random sounds with silence in between. Uses real time, since sounds go on while the game is paused.</summary>
    private async Task PlaySequence(bool startsWithSilence)
    {
        if (startsWithSilence) await RealSeconds(GenerateBreathSilence());
        while (true)
        {
            StartSound(Game.Random.Pick(Sounds), 1, isLoop: false);
            await RealSeconds(Source.Length);
            if (!Loops) return;
            await RealSeconds(GenerateBreathSilence());
        }
    }

    /// <summary>
    /// Plays one sound in a seamless loop. When <see cref="Loops"/> is set to false, it fades out at the end of the current round.
    /// </summary>
    private async Task PlayLoop()
    {
        StartSound(Sounds[0], 1, isLoop: true);
        await RealSeconds(Math.Max(0, Source.Length - FadeTime));
        while (Loops) await RealSeconds(Source.Length);
        Source.Stop();
    }

    private float GenerateBreathSilence()
    {
        var (less, more) = (Game.Random.Float(0, BreathSilenceVariance), Game.Random.Float(0, BreathSilenceVariance));
        return Math.Max(0, Game.Random.Float(BreathSilence - less, BreathSilence + more));
    }

    private void StartSound(string clip, float ownVolume, bool isLoop)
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
