namespace Pawnhollow.Sync;

/// <summary>
/// Sends the progress of a child who plays when something was saved: now and then, and at once when the child leaves, or the game is put away or
/// ends. What is saved while that is on its way is sent after it, and what could not be sent is tried again, so that the last thing a child has
/// earned never stays behind.
/// </summary>
public sealed class ProfileSyncStorageOnStateChanged(IProfile profile, IProfileStateManager states, IProfileSessionManager sessions,
    IChildrenCloud cloud, IApplicationEventManager events, SynchronizerServices services, ProfileSyncStorageOnStateChangedSettings? settings = null)
    : ISynchronizationTrigger, IApplicationSleepHandler, IApplicationResumeHandler
{
    /// <summary>A service that is in trouble is asked less and less, but not less than once in so many intervals.</summary>
    private const int LongestPause = 16;

    private readonly ProfileSyncStorageOnStateChangedSettings settings = settings ?? new();
    private ISynchronizer synchronizer = null!;
    private Routine? sending;
    private double lastTry = double.NegativeInfinity;
    private int pause = 1;
    private bool isAway;

    public bool HasMore { get; private set; }

    /// <summary>Whether something has stayed here for a reason that may pass by itself.</summary>
    private bool IsWorthAnotherTry => synchronizer.Fault is { IsAllSent: false } fault and not OutdatedClientSynchronizationException
        && !ProfileStateSynchronizationException.IsCauseOf(fault) && ServiceFaults.Of(fault) != ServiceFault.Refused;

    public void Initialize(ISynchronizer synchronizer)
    {
        this.synchronizer = synchronizer;
        states.StateChanged += OnStateChanged;
        synchronizer.StateChanged += OnSynchronized;
        events.Add(this);
    }

    public void OnApplicationSleep() => isAway = true;

    public void OnApplicationResume(TimeSpan inactivity) => isAway = false;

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
        Begin();
    }

    /// <summary>Another caller may have asked, and met a silent server.</summary>
    private void OnSynchronized(SynchronizationState state)
    {
        if (!IsWorthAnotherTry || sending is { IsRunning: true }) return;
        lastTry = services.Clock.RealTime;
        Begin();
    }

    private void Begin()
    {
        if (sending is { IsRunning: true }) return;
        sending = services.Routines.Run(Send);
        services.Game.FinishBeforeExit(sending);
    }

    private async Task Send()
    {
        while (HasMore || (IsWorthAnotherTry && !services.Game.IsEnding))
        {
            var session = sessions.Find(profile);
            // A caller that has asked before is not interrupted.
            await Until(() => !synchronizer.IsSynchronizing && (services.Game.IsEnding || IsTime(session)));
            // Nobody may send it in the name of another user.
            if (!cloud.Knows(profile)) return;
            var isSecondTry = !HasMore;
            HasMore = false;
            try
            {
                var state = await synchronizer.Synchronize();
                lastTry = services.Clock.RealTime;
                if (state != SynchronizationState.Faulted) pause = 1;
                else if (isSecondTry) pause = Math.Min(2 * pause, LongestPause);
            }
            catch (OperationCanceledException)
            {
                // Another caller has asked, and may give up before anything is sent.
                HasMore = true;
            }
        }
    }

    /// <summary>Who has signed out is waited for.</summary>
    private bool IsTime(IProfileSession? session)
    {
        var hasWaited = services.Clock.RealTime >= lastTry + settings.Interval * (HasMore ? 1 : pause);
        return (hasWaited || (HasMore && (isAway || session is not { IsPlaying: true }))) && cloud.Knows(profile);
    }
}
