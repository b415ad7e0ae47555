namespace Pawnhollow.Sync;

/// <summary>The synchroniser of profiles without a cloud. It does nothing, and always succeeds.</summary>
public sealed class ProfileSynchronizerStub(SynchronizerServices services) : SynchronizerBase(services)
{
    protected override Task SynchronizeState(SynchronizationState state) => Task.CompletedTask;
}
