namespace Pawnhollow.Sync;

/// <summary>Keeps the progress of a child in line with the cloud.</summary>
public sealed class ProfileStateCloudSynchronizer(IProfile profile, IProfileStateManager states, ProfileStorage storage,
    SynchronizerServices services, IEnumerable<ISynchronizationTrigger>? triggers = null, CloudStorageSynchronizerSettings? settings = null)
    : CloudStorageSynchronizer(storage.Service, services, triggers, settings)
{
    protected override string RemoteResourcePath { get; } = storage.GetCloudResourcePath("state");

    protected override bool KeepsLosers => true;

    protected override string KnownIdentifier
    {
        get => states.KnownIdentifier;
        set => states.KnownIdentifier = value;
    }

    public override void Dispose()
    {
        base.Dispose();
        states.Dispose();
    }

    public override string ToString() => $"{base.ToString()}[{profile.Id}]";

    protected override Task<ICommit?> GetLocal() => states.GetState();

    protected override Task Keep(ICommit loser) => states.Keep(loser);

    protected override void ExpectRest(string identifier) => states.ExpectRest(identifier);

    protected override Task SetLocal(ICommit commit) => states.SetState(commit);
}
