namespace Pawnhollow.Sync;

/// <summary>
/// Uploads saved progress: at intervals while the profile is playing, and at once when the player leaves the game or the app goes to the
/// background or ends. Progress that is saved during an upload is sent after it, so that the last progress arrives too. A failed upload is
/// repeated if the error may be temporary.
/// </summary>
public sealed class ProfileSyncStorageOnStateChanged(IProfile profile, IProfileStateManager states, IProfileSessionManager sessions,
    IChildrenCloud cloud, IApplicationEventManager events, SynchronizerServices services, ProfileSyncStorageOnStateChangedSettings? settings = null)
    : ISynchronizationTrigger, IApplicationSleepHandler, IApplicationResumeHandler
{
    /// <summary>Maximum pause between retries, as a number of intervals. The pause doubles with each failed retry.</summary>
    private const int MaxPause = 16;

    private readonly ProfileSyncStorageOnStateChangedSettings settings = settings ?? new();
    private ISynchronizer synchronizer = null!;
    private Routine? sending;
    private double lastTry = double.NegativeInfinity;
    private int pause = 1;
    private bool isInBackground;

    /// <summary>Whether the player had left the game or the app at the last upload.</summary>
    private bool wasAway;

    public bool HasMore { get; private set; }

    /// <summary>Whether progress was not uploaded because of an error that may be temporary.</summary>
    private bool ShouldRetry => synchronizer.Fault is { IsAllSent: false } fault and not OutdatedClientSynchronizationException
        && !ProfileStateSynchronizationException.IsCauseOf(fault) && ServiceFaults.Of(fault) != ServiceFault.Refused;

    public void Initialize(ISynchronizer synchronizer)
    {
        this.synchronizer = synchronizer;
        states.StateChanged += OnStateChanged;
        synchronizer.StateChanged += OnSynchronized;
        events.Add(this);
    }

    public void OnApplicationSleep() => isInBackground = true;

    public void OnApplicationResume(TimeSpan inactivity) => isInBackground = false;

    public void Dispose()
    {
        states.StateChanged -= OnStateChanged;
        synchronizer.StateChanged -= OnSynchronized;
        events.Remove(this);
        sending?.Stop();
    }

    private void OnStateChanged()
    {
        HasMore = true;
        StartSending();
    }

    /// <summary>Starts to retry if any request has failed, even one of another caller.</summary>
    private void OnSynchronized(SynchronizationState state)
    {
        if (!ShouldRetry || sending is { IsRunning: true }) return;
        (lastTry, wasAway) = (services.Clock.RealTime, IsAway(sessions.Find(profile)));
        StartSending();
    }

    private void StartSending()
    {
        if (sending is { IsRunning: true }) return;
        sending = services.Routines.Run(Send);
        services.Game.FinishBeforeExit(sending);
    }

    private async Task Send()
    {
        while (HasMore || (ShouldRetry && !services.Game.IsEnding))
        {
            var session = sessions.Find(profile);
            // A new request would cancel the request of another caller.
            await Until(() => !synchronizer.IsSynchronizing && (services.Game.IsEnding || IsDue(session)));
            // The profile has no cloud now, for example after a logout. Never upload its progress with the login of another user.
            if (!cloud.Knows(profile)) return;
            var isRetry = !HasMore;
            (HasMore, wasAway) = (false, IsAway(session));
            try
            {
                var state = await synchronizer.Synchronize();
                lastTry = services.Clock.RealTime;
                if (state != SynchronizationState.Faulted) pause = 1;
                else if (isRetry) pause = Math.Min(2 * pause, MaxPause);
            }
            catch (OperationCanceledException)
            {
                // A request of another caller has replaced this one. It may be cancelled before it has sent anything.
                HasMore = true;
            }
        }
    }

    /// <summary>
    /// Whether to send now: when the interval is over, or at once if the player has left the game or the app is in the background. After a
    /// logout, this waits for the next login.
    /// </summary>
    private bool IsDue(IProfileSession? session)
    {
        var hasWaited = services.Clock.RealTime >= lastTry + settings.Interval * (HasMore ? 1 : pause);
        return (hasWaited || ((HasMore || !wasAway) && IsAway(session))) && cloud.Knows(profile);
    }

    private bool IsAway(IProfileSession? session) => isInBackground || session is not { IsPlaying: true };
}
