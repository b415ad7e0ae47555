namespace Pawnhollow.Sync;

/// <summary>Tells which profile could not be synchronised. Its data is unchanged.</summary>
public sealed class ProfileSynchronizationException(IProfile profile, SynchronizationException fault)
    : SynchronizationException(fault.State, fault)
{
    public IProfile Profile => profile;
}
