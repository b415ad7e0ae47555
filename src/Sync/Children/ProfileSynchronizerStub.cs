namespace Pawnhollow.Sync;

/// <summary>Takes the place of a synchroniser for children who have no cloud: it does nothing, and succeeds.</summary>
public sealed class ProfileSynchronizerStub(SynchronizerServices services) : SynchronizerBase(services)
{
    protected override Task SynchronizeState(SynchronizationState state) => Task.CompletedTask;
}
