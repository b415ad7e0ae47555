namespace Pawnhollow.Sync;

/// <summary>Tells which profile could not be synchronised. None of its data is lost.</summary>
public sealed class ProfileSynchronizationException(IProfile profile, SynchronizationException fault)
    : SynchronizationException(fault.State, fault)
{
    public IProfile Profile => profile;
}
