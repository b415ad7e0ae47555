namespace Pawnhollow.Sync;

/// <summary>Decides when to synchronise. Its synchroniser disposes it.</summary>
public interface ISynchronizationTrigger : IDisposable
{
    /// <summary>Whether there are changes that still have to be synchronised.</summary>
    bool HasMore => false;

    void Initialize(ISynchronizer synchronizer);
}
