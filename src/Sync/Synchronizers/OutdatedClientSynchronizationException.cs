namespace Pawnhollow.Sync;

/// <summary>The data in the cloud was written by a newer version of the game. This version must not change it.</summary>
public sealed class OutdatedClientSynchronizationException(SynchronizationState state) : SynchronizationException(state)
{
    public override string Message => "The data in the cloud was written by a newer version of the game.";
}
