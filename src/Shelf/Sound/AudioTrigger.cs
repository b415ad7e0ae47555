namespace Pawnhollow.Shelf;

/// <summary>Plays a sound for its object, whenever it is asked to.</summary>
public sealed class AudioTrigger : Component
{
    [Inject(Optional = true)] private AudioSystem? audio = null;
    [Inject(Optional = true)] private AudioContext? context = null;

    /// <summary>Plays everything, if there is one: then it belongs to that object and falls silent with it.</summary>
    public SoundSource? AudioSource { get; init; }

    /// <summary>What <see cref="Trigger()"/> plays.</summary>
    public AudioEvent? AudioEvent { get; init; }

    /// <summary>What it plays without an event: a sound by the name that the scene gives it.</summary>
    public string AudioEventName { get; init; } = "";

    /// <summary>How loud sounds are that are asked for by name, from 0 to 1.</summary>
    public float Volume { get; init; } = 1;

    public AudioPosition PositionMode { get; init; }

    /// <summary>How many of the next sounds are left out, such as that of a view which is there from the start.</summary>
    public int IgnoreTriggerCount { get; set; }

    /// <summary>Plays its own sound.</summary>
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

    /// <summary>Plays a sound by the name that the scene gives it. One that it does not know is a line in the log.</summary>
    public void Trigger(string eventName)
    {
        if (IsIgnored()) return;
        if (context is null) throw new InvalidOperationException($"No audio context found in {GameObject.Path}");
        if (!context.ContainsAudioClip(eventName))
        {
            Game.Log.Error($"The sound event {eventName} was not found, for which {this} asked.");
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
