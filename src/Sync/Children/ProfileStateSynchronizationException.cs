namespace Pawnhollow.Sync;

/// <summary>The progress can't be replaced now, because the profile is playing or has new progress.</summary>
public sealed class ProfileStateSynchronizationException(IProfile profile, string message)
    : SynchronizationException(SynchronizationState.NonSynchronized)
{
    public override string Message => message;

    public IProfile Profile => profile;

    /// <summary>
    /// Whether a request has failed only because the cloud has better progress, which can't be applied before the player leaves the game.
    /// </summary>
    public static bool IsCauseOf(Exception? failure) => CauseOf<ProfileStateSynchronizationException>(failure) is not null;
}
