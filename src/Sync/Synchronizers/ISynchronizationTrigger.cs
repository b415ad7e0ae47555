namespace Pawnhollow.Sync;

/// <summary>Knows when it is time to synchronise. It lives as long as its synchroniser.</summary>
public interface ISynchronizationTrigger : IDisposable
{
    void Initialize(ISynchronizer synchronizer);
}
