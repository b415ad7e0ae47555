namespace Pawnhollow.Sync;

/// <summary>
/// The time from the start of a game until the player leaves it. The progress can be replaced from outside only during a pause.
/// </summary>
public interface IProfilePlaySession
{
    bool IsPlaying { get; }

    void Pause();

    void Resume();

    void End();
}
