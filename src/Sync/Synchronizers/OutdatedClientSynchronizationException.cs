namespace Pawnhollow.Sync;

/// <summary>What lies in the cloud was written by a newer game, and this one must not touch it.</summary>
public sealed class OutdatedClientSynchronizationException(SynchronizationState state) : SynchronizationException(state);
