namespace Pawnhollow.Sync;

/// <summary>
/// Sends the progress of a child who plays when something was saved: now and then, and at once when the child leaves, or the game is put away or
/// ends. What is saved while that is on its way is sent after it, and what could not be sent is tried again, so that the last thing a child has
/// earned never stays behind.
/// </summary>
public sealed class ProfileSyncStorageOnStateChanged(IProfile profile, IProfileStateManager states, IProfileSessionManager sessions,
    IApplicationEventManager events, SynchronizerServices services, ProfileSyncStorageOnStateChangedSettings? settings = null)
    : ISynchronizationTrigger, IApplicationSleepHandler, IApplicationResumeHandler
{
    private readonly ProfileSyncStorageOnStateChangedSettings settings = settings ?? new();
    private ISynchronizer synchronizer = null!;
    private Routine? sending;
    private double due;
    private bool isAway;
    private bool isEnding;

    public bool HasMore { get; private set; }

    /// <summary>Whether something has stayed here for a reason that may pass by itself.</summary>
    private bool IsWorthAnotherTry => synchronizer.Fault is { IsAllSent: false } fault and not OutdatedClientSynchronizationException
        && SynchronizationException.CauseOf<ProfileStateSynchronizationException>(fault) is null && ServiceFaults.Of(fault) != ServiceFault.Refused;

    public void Initialize(ISynchronizer synchronizer)
    {
        this.synchronizer = synchronizer;
        states.StateChanged += OnStateChanged;
        synchronizer.StateChanged += OnSynchronized;
        events.Add(this);
        services.Game.Quitting += OnQuitting;
    }

    public void OnApplicationSleep() => isAway = true;

    public void OnApplicationResume(TimeSpan inactivity) => isAway = false;

    public void Dispose()
    {
        states.StateChanged -= OnStateChanged;
        synchronizer.StateChanged -= OnSynchronized;
        events.Remove(this);
        services.Game.Quitting -= OnQuitting;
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
        due = services.Clock.RealTime + settings.Interval;
        Begin();
    }

    /// <summary>No frame comes any more, and no time passes.</summary>
    private void OnQuitting() => isEnding = true;

    private void Begin()
    {
        if (sending is { IsRunning: true }) return;
        sending = services.Routines.Run(Send);
        services.Game.Finish(sending);
    }

    private async Task Send()
    {
        while (HasMore || (IsWorthAnotherTry && !isEnding))
        {
            var session = sessions.Find(profile);
            // A caller that has asked before is not interrupted.
            await Until(() => !synchronizer.IsSynchronizing
                && (services.Clock.RealTime >= due || isEnding || (HasMore && (isAway || session is not { IsPlaying: true }))));
            HasMore = false;
            try
            {
                await synchronizer.Synchronize();
                due = services.Clock.RealTime + settings.Interval;
            }
            catch (OperationCanceledException)
            {
                // Another caller has asked, and may give up before anything is sent.
                HasMore = true;
            }
        }
    }
}
