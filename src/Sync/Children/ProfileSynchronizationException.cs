namespace Pawnhollow.Sync;

/// <summary>Names the child that could not be brought in line with the cloud. What it has is still where it was.</summary>
public sealed class ProfileSynchronizationException(IProfile profile, SynchronizationException fault)
    : SynchronizationException(fault.State, fault)
{
    public IProfile Profile => profile;
}
