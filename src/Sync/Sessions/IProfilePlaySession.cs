namespace Pawnhollow.Sync;

/// <summary>The time in which a child plays. While it does, nobody replaces its progress from outside.</summary>
public interface IProfilePlaySession
{
    bool IsPlaying { get; }

    void Pause();

    void Resume();

    void End();
}
