namespace Pawnhollow.Sync;

/// <summary>Knows when it is time to synchronise. It lives as long as its synchroniser.</summary>
public interface ISynchronizationTrigger : IDisposable
{
    /// <summary>Whether something has changed that it has yet to let synchronise.</summary>
    bool HasMore => false;

    void Initialize(ISynchronizer synchronizer);
}
