using Pawnhollow.Scenes;

namespace Pawnhollow.Sync;

/// <summary>
/// Asks the cloud when a child comes back to a game that was put away, since it may have played elsewhere meanwhile. Then the game begins again
/// with what it has reached there. Whatever goes wrong, the child plays on as before.
/// </summary>
public sealed class ProfileSyncStorageOnResume(IProfile profile, IProfileStateManager states, IProfileSessionManager sessions,
    IApplicationEventManager events, SpinnerView spinner, SynchronizerServices services, ProfileSyncStorageOnResumeSettings? settings = null)
    : ISynchronizationTrigger, IApplicationResumeHandler
{
    /// <summary>The sign is shown so long at least, in seconds: one that only flashes up is not understood.</summary>
    private const double ShortestSign = 1;

    private readonly ProfileSyncStorageOnResumeSettings settings = settings ?? new();
    private ISynchronizer synchronizer = null!;
    private Routine? check;
    private CancellationTokenSource? request;

    /// <summary>Whether the cloud has something better that could not be taken over only because the child plays.</summary>
    private bool IsBehind => ProfileStateSynchronizationException.IsCauseOf(synchronizer.Fault);

    public void Initialize(ISynchronizer synchronizer)
    {
        this.synchronizer = synchronizer;
        events.Add(this);
    }

    public void OnApplicationResume(TimeSpan inactivity)
    {
        if (!sessions.IsPlaying(profile) || inactivity.TotalSeconds <= settings.InactivityTimeBeforeTrigger) return;
        if (check is not { IsRunning: true }) check = services.Routines.Run(CheckConflicts);
    }

    public void Dispose()
    {
        events.Remove(this);
        check?.Stop();
    }

    private async Task CheckConflicts()
    {
        var start = services.Clock.RealTime;
        spinner.SetVisible(true, this, () => request?.Cancel());
        try
        {
            var isDone = await InTime(async token =>
            {
                // Others who wait have their turn first.
                await Until(() => spinner.Sources[0] == this, token);
                if (synchronizer.IsSynchronizing) await Until(() => !synchronizer.IsSynchronizing, token);
                else if (!IsBehind) await synchronizer.Synchronize(token);
            });
            if (isDone && IsBehind && sessions.Find(profile) is { IsPlaying: true } session) await TakeOver(session);
            else await RealSeconds(start + ShortestSign - services.Clock.RealTime);
        }
        finally
        {
            spinner.SetVisible(false, this);
        }
    }

    /// <summary>The child rests until it is clear with what it goes on.</summary>
    private async Task TakeOver(IProfileSession session)
    {
        var play = session.PlaySession!;
        play.Pause();
        try
        {
            // What is better is mostly here already, so a slow cloud is no reason to play on without it.
            _ = await InTime(token => synchronizer.Synchronize(token));
            // Who has left the game meanwhile is not called back.
            if (!states.IsGameOutdated || session.PlaySession != play) return;
            services.Log.Info($"===> {synchronizer} has found something newer, so the game begins again with it.");
            spinner.SetVisible(false, this);
            await session.Reload();
        }
        finally
        {
            // A child who plays without a running session would never be sent again.
            if (session.PlaySession == play) play.Resume();
        }
    }

    /// <summary>False when it took too long, or the child did not want to wait any longer. Whatever fails is logged, and the child plays on.</summary>
    private async Task<bool> InTime(Func<CancellationToken, Task> work)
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
            services.Log.Info($"{nameof(ProfileSyncStorageOnResume)} {nameof(CheckConflicts)} cancelled");
            return false;
        }
        finally
        {
            limit.Stop();
            request = null;
        }
    }
}
