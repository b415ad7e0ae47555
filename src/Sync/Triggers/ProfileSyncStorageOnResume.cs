using Pawnhollow.Scenes;

namespace Pawnhollow.Sync;

/// <summary>
/// Checks the cloud when the app comes back to the foreground, since the player may have played on another device. If the cloud has better
/// progress, the game is reloaded with it, but not in the middle of a match. If anything fails, the game goes on unchanged.
/// </summary>
public sealed class ProfileSyncStorageOnResume(IProfile profile, IProfileSessionManager sessions, ProgressReloader reloader,
    IApplicationEventManager events, SpinnerView spinner, SynchronizerServices services, ProfileSyncStorageOnResumeSettings? settings = null)
    : ISynchronizationTrigger, IApplicationResumeHandler
{
    /// <summary>Minimum time for which the spinner is visible, in seconds. A spinner that only flashes is not understood.</summary>
    private const double MinSpinnerTime = 1;

    private readonly ProfileSyncStorageOnResumeSettings settings = settings ?? new();
    private ISynchronizer synchronizer = null!;
    private Routine? check;

    public void Initialize(ISynchronizer synchronizer)
    {
        this.synchronizer = synchronizer;
        events.Add(this);
    }

    public void OnApplicationResume(TimeSpan inactivity)
    {
        if (!sessions.IsPlaying(profile) || inactivity.TotalSeconds <= settings.InactivityTimeBeforeTrigger || spinner.Sources.Contains(this)) return;
        check?.Stop();
        check = services.Routines.Run(async () => await reloader.Run(profile, isTimedOut: !await CheckCloud()));
    }

    public void Dispose()
    {
        events.Remove(this);
        check?.Stop();
    }

    /// <summary>Asks the cloud while the spinner is visible. Returns false if the player has cancelled that or it took too long.</summary>
    private async Task<bool> CheckCloud()
    {
        var start = services.Clock.RealTime;
        using var end = new CancellationTokenSource();
        spinner.SetVisible(true, this, end.Cancel);
        var limit = services.Routines.Run(async () =>
        {
            await RealSeconds(settings.Timeout);
            end.Cancel();
        });
        try
        {
            // Wait until the operations that showed the spinner earlier have ended.
            await Until(() => spinner.Sources[0] == this, end.Token);
            if (!synchronizer.IsSynchronizing) _ = synchronizer.Synchronize(end.Token);
            await Until(() => !synchronizer.IsSynchronizing, end.Token);
            await RealSeconds(start + MinSpinnerTime - services.Clock.RealTime);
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
            spinner.SetVisible(false, this);
        }
    }
}
