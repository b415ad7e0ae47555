namespace Pawnhollow.Sync;

/// <summary>The progress can't be replaced now, because the profile is playing or has new progress.</summary>
public sealed class ProfileStateSynchronizationException(IProfile profile, string message)
    : SynchronizationException(SynchronizationState.NonSynchronized)
{
    public override string Message => message;

    public IProfile Profile => profile;

    /// <summary>
    /// Whether a request has failed only because better progress from the cloud, or items of a replaced save, can't be applied while the
    /// profile is in use. A later request applies them.
    /// </summary>
    public static bool IsCauseOf(Exception? failure) => CauseOf<ProfileStateSynchronizationException>(failure) is not null;
}
