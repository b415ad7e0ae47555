namespace Pawnhollow.Sync;

/// <summary>The progress of a child can't be replaced now. It can as soon as the child rests.</summary>
public sealed class ProfileStateSynchronizationException(IProfile profile, string message)
    : SynchronizationException(SynchronizationState.NonSynchronized)
{
    public override string Message => message;

    public IProfile Profile => profile;

    /// <summary>Whether something has failed only because the cloud has what is better, and that waits until the child rests.</summary>
    public static bool IsCauseOf(Exception? failure) => CauseOf<ProfileStateSynchronizationException>(failure) is not null;
}
