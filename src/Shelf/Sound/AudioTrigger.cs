namespace Pawnhollow.Shelf;

/// <summary>Plays a sound on request, at the camera or at its object.</summary>
public sealed class AudioTrigger : Component
{
    [Inject(Optional = true)] private AudioSystem? audio = null;
    [Inject(Optional = true)] private AudioContext? context = null;

    /// <summary>If set, plays all sounds, so that they stop when the object of this source is gone.</summary>
    public SoundSource? AudioSource { get; init; }

    /// <summary>The sound that <see cref="Trigger()"/> plays.</summary>
    public AudioEvent? AudioEvent { get; init; }

    /// <summary>Played if <see cref="AudioEvent"/> is null: the name of a sound in the scene's <see cref="AudioContext"/>.</summary>
    public string AudioEventName { get; init; } = "";

    /// <summary>Volume of sounds played by name, 0 to 1. Ignored if <see cref="AudioSource"/> is set.</summary>
    public float Volume { get; init; } = 1;

    public AudioPosition PositionMode { get; init; }

    /// <summary>Number of next triggers to ignore, such as the one for the initial state of a view.</summary>
    public int IgnoreTriggerCount { get; set; }

    /// <summary>Plays <see cref="AudioEvent"/> or, if that is null, <see cref="AudioEventName"/>.</summary>
    public void Trigger()
    {
        if (IsIgnored()) return;
        if (AudioEvent is not null) Trigger(AudioEvent);
        else Trigger(AudioEventName);
    }

    public void Trigger(AudioEvent sound)
    {
        if (IsIgnored()) return;
        if (AudioSource is not null) PlayFromSource(sound.Clip, sound.Volume);
        else if (PositionMode == AudioPosition.AtPoint) audio?.PlayAtPoint(sound, GameObject.WorldPosition);
        else audio?.PlayAtCamera(sound);
    }

    /// <summary>Plays a sound by its name in the scene's <see cref="AudioContext"/>. Logs an error if the name is unknown.</summary>
    public void Trigger(string eventName)
    {
        if (IsIgnored()) return;
        if (context is null) throw new InvalidOperationException($"No audio context found in {GameObject.Path}");
        if (!context.ContainsAudioClip(eventName))
        {
            Game.Log.Error($"The sound event {eventName} was not found. {this} plays no sound.");
            return;
        }
        var clip = context.GetAudioClip(eventName);
        if (AudioSource is not null) PlayFromSource(clip, 1);
        else if (PositionMode == AudioPosition.AtPoint) audio?.PlayAtPoint(clip, GameObject.WorldPosition, Volume);
        else audio?.PlayAtCamera(clip, Volume);
    }

    protected override void OnStarted()
    {
        if (audio is null && context is null && AudioEvent is null)
            throw new MissingReferenceException($"no audio system nor audio context found in {GameObject.Path}");
        if (audio is null && AudioSource is null) throw new MissingReferenceException("either audio source or system need to be defined");
    }

    private bool IsIgnored()
    {
        if (IgnoreTriggerCount == 0) return false;
        IgnoreTriggerCount = Math.Max(IgnoreTriggerCount - 1, 0);
        return true;
    }

    private void PlayFromSource(string? clip, float volume)
    {
        if (clip is not null) AudioSource!.PlayOnce(Game.Content.Get<Sound>(clip), volume);
    }
}
