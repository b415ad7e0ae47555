using Pawnhollow.Scenes;

namespace Pawnhollow.Sync;

/// <summary>
/// Checks the cloud when the app comes back to the foreground, since the player may have played on another device. If the cloud has better
/// progress, the game is reloaded with it, but not in the middle of a match. If anything fails, the game goes on unchanged.
/// </summary>
public sealed class ProfileSyncStorageOnResume(IProfile profile, IProfileStateManager states, IProfileSessionManager sessions,
    IApplicationEventManager events, SpinnerView spinner, SynchronizerServices services, ProfileSyncStorageOnResumeSettings? settings = null)
    : ISynchronizationTrigger, IApplicationResumeHandler
{
    /// <summary>Minimum time for which the spinner is visible, in seconds. A spinner that only flashes is not understood.</summary>
    private const double MinSpinnerTime = 1;

    /// <summary>Seconds between two attempts to reload the game with better progress.</summary>
    private const double ReloadDelay = 1;

    /// <summary>Seconds until the cloud is asked again if it has not responded: Wi-Fi often returns later than the player.</summary>
    private const double RetryDelay = 10;

    /// <summary>Retries end after this many seconds: a child who has played for that long should not be interrupted by a reload.</summary>
    private const double MaxRetryTime = 120;

    private readonly ProfileSyncStorageOnResumeSettings settings = settings ?? new();
    private ISynchronizer synchronizer = null!;
    private Routine? check;
    private CancellationTokenSource? request;

    /// <summary>Whether the cloud has better progress that was not applied only because the profile is playing.</summary>
    private bool IsBehind => ProfileStateSynchronizationException.IsCauseOf(synchronizer.Fault);

    private bool HasNoAnswer => ServiceFaults.Of(synchronizer.Fault) is ServiceFault.NoAnswer or ServiceFault.NoConnection;

    public void Initialize(ISynchronizer synchronizer)
    {
        this.synchronizer = synchronizer;
        events.Add(this);
    }

    public void OnApplicationResume(TimeSpan inactivity)
    {
        if (!sessions.IsPlaying(profile) || inactivity.TotalSeconds <= settings.InactivityTimeBeforeTrigger || spinner.Sources.Contains(this)) return;
        check?.Stop();
        check = services.Routines.Run(async () =>
        {
            var play = sessions.Find(profile)?.PlaySession;
            if (!await CheckCloud() || HasNoAnswer) await Retry();
            await ReloadWhenPossible(play);
        });
    }

    public void Dispose()
    {
        events.Remove(this);
        check?.Stop();
    }

    /// <summary>Asks the cloud while the spinner is visible. Returns false if that was cancelled or took too long.</summary>
    private async Task<bool> CheckCloud()
    {
        var start = services.Clock.RealTime;
        spinner.SetVisible(true, this, () => request?.Cancel());
        try
        {
            var isDone = await RunWithTimeout(async token =>
            {
                // Other operations that show the spinner finish first.
                await Until(() => spinner.Sources[0] == this, token);
                if (synchronizer.IsSynchronizing) await Until(() => !synchronizer.IsSynchronizing, token);
                else if (!IsBehind) await synchronizer.Synchronize(token);
            });
            if (isDone && IsBehind && sessions.Find(profile) is { IsPlaying: true, CanReload: true } session) await ReloadWithCloudProgress(session);
            else await RealSeconds(start + MinSpinnerTime - services.Clock.RealTime);
            return isDone;
        }
        finally
        {
            spinner.SetVisible(false, this);
        }
    }

    /// <summary>Asks the cloud in the background until it responds.</summary>
    private async Task Retry()
    {
        var end = services.Clock.RealTime + MaxRetryTime;
        do
        {
            await RealSeconds(RetryDelay);
            if (!IsBehind && !synchronizer.IsSynchronizing) _ = synchronizer.Synchronize();
            // Don't await the request itself: a save during play replaces it with a newer one.
            await Until(() => !synchronizer.IsSynchronizing);
        }
        while (HasNoAnswer && services.Clock.RealTime < end);
    }

    /// <summary>
    /// If the cloud has better progress, reloads the game when that interrupts nothing. Tries again if the game was just saving its own.
    /// </summary>
    /// <param name="play">The play session of the resumed game. A new one has the better progress already.</param>
    private async Task ReloadWhenPossible(IProfilePlaySession? play)
    {
        while (IsBehind && sessions.Find(profile) is { IsPlaying: true } session && session.PlaySession == play)
        {
            if (session.CanReload) await ReloadWithCloudProgress(session);
            await RealSeconds(ReloadDelay);
        }
    }

    /// <summary>Pauses the play session, so that the progress can be replaced, then reloads the game with the better one.</summary>
    private async Task ReloadWithCloudProgress(IProfileSession session)
    {
        var play = session.PlaySession!;
        play.Pause();
        try
        {
            // The better progress is usually downloaded already, so go on even if the cloud is too slow.
            _ = await RunWithTimeout(token => synchronizer.Synchronize(token));
            // Don't reload if the player has left the game meanwhile.
            if (!states.IsGameOutdated || session.PlaySession != play) return;
            services.Log.Info($"===> {synchronizer} has applied better progress from the cloud, so the game is reloaded.");
            spinner.SetVisible(false, this);
            await session.Reload();
        }
        finally
        {
            // Always resume: during a pause, a save from the cloud could replace the progress of the running game.
            if (session.PlaySession == play) play.Resume();
        }
    }

    /// <summary>
    /// Runs <paramref name="work"/> with a timeout. Returns false if that has expired or the player has cancelled the wait.
    /// </summary>
    private async Task<bool> RunWithTimeout(Func<CancellationToken, Task> work)
    {
        using var end = request = new CancellationTokenSource();
        var limit = services.Routines.Run(async () =>
        {
            await RealSeconds(settings.Timeout);
            end.Cancel();
        });
        try
        {
            await work(end.Token);
            return true;
        }
        catch (OperationCanceledException) when (end.IsCancellationRequested)
        {
            services.Log.Info("The check for progress in the cloud was cancelled or took too long.");
            return false;
        }
        finally
        {
            limit.Stop();
            request = null;
        }
    }
}
