namespace Pawnhollow.Framework;

/// <summary>Plays sounds for its object.</summary>
public class AudioTrigger : Component
{
    [Inject(Optional = true)] private AudioSystem? audio = null;

    public virtual void Trigger(AudioEvent sound) => audio?.PlayAtCamera(sound);
}
