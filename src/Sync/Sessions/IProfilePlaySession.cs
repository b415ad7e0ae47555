namespace Pawnhollow.Sync;

/// <summary>The time in which a child plays. While it does, its progress is not replaced from outside.</summary>
public interface IProfilePlaySession
{
    bool IsPlaying { get; }

    void Pause();

    void Resume();

    void End();
}
