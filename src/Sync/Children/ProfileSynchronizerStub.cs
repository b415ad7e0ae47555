namespace Pawnhollow.Sync;

/// <summary>For children who have no cloud: all is always well.</summary>
public sealed class ProfileSynchronizerStub(SynchronizerServices services) : SynchronizerBase(services)
{
    protected override Task SynchronizeState(SynchronizationState state) => Task.CompletedTask;
}
