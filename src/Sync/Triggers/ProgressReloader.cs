namespace Pawnhollow.Sync;

/// <summary>
/// Reloads a running game if the cloud has better progress, as soon as that interrupts nothing. The save is replaced only after the game is
/// unloaded, so everything found until then is merged into the better one.
/// </summary>
public sealed class ProgressReloader(IProfileManager profiles, IProfileSessionManager sessions, ProfileSynchronizerManager synchronizers,
    SynchronizerServices services)
{
    /// <summary>Seconds until the cloud is asked again after a timeout.</summary>
    private const double FirstRetryDelay = 1;

    /// <summary>Seconds between further requests while the cloud does not respond. Wi-Fi often returns later than the player.</summary>
    private const double RetryDelay = 10;

    /// <summary>Retries end after this many seconds: a child who has played for that long should not be interrupted by a reload.</summary>
    private const double MaxRetryTime = 120;

    /// <summary>Whether the last request has failed for a reason that may pass, such as missing Wi-Fi, its login page or an overloaded cloud.</summary>
    public bool HasTemporaryFault(IProfile profile) => synchronizers.Find(profile)?.Fault is { } fault
        && !ProfileStateSynchronizationException.IsCauseOf(fault) && ServiceFaults.Of(fault) is not (ServiceFault.Refused or ServiceFault.OutdatedGame);

    /// <summary>Returns after the reload, or when there is no reason for one any more.</summary>
    /// <param name="profile">The profile that is playing.</param>
    /// <param name="isTimedOut">Whether the last request was cancelled before the cloud responded.</param>
    public async Task Run(IProfile profile, bool isTimedOut)
    {
        if (sessions.Find(profile) is not { PlaySession: { } play } session) return;
        for (var end = services.Clock.RealTime + MaxRetryTime; (isTimedOut || HasTemporaryFault(profile)) && services.Clock.RealTime < end; isTimedOut = false)
        {
            await RealSeconds(isTimedOut ? FirstRetryDelay : RetryDelay);
            if (!play.IsPlaying) return;
            var synchronizer = synchronizers.GetOrCreate(profile);
            if (!synchronizer.IsSynchronizing) _ = services.Routines.Run(() => profiles.UpdateAfter(profile, () => synchronizer.Synchronize()));
            // Don't await the request itself: a save during play replaces it with a newer one.
            await Until(() => !synchronizer.IsSynchronizing);
        }
        // A play session that has ended needs no reload: the next one begins with the better progress.
        while (IsBehind() && play.IsPlaying && !session.CanReload) await Frame();
        if (!IsBehind() || !play.IsPlaying) return;
        services.Log.Info($"===> The cloud has better progress of {profile}, so the game is reloaded.");
        await session.Reload();

        bool IsBehind() => ProfileStateSynchronizationException.IsCauseOf(synchronizers.Find(profile)?.Fault);
    }
}
