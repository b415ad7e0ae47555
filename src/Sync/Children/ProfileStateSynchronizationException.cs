namespace Pawnhollow.Sync;

/// <summary>The progress of a child can't be replaced now. It can as soon as the child rests.</summary>
public sealed class ProfileStateSynchronizationException(IProfile profile, string message)
    : SynchronizationException(SynchronizationState.NonSynchronized)
{
    public override string Message => message;

    public IProfile Profile => profile;
}
