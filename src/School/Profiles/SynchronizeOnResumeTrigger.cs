using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Synchronises again when a user comes back to a game that was put away for a while.</summary>
/// <param name="events">Tell when that happens.</param>
/// <param name="services">Own the request.</param>
/// <param name="intervalThreshold">For how long it must have been away, in seconds.</param>
public sealed class SynchronizeOnResumeTrigger(IApplicationEventManager events, SynchronizerServices services, int intervalThreshold)
    : ISynchronizationTrigger, IApplicationResumeHandler
{
    private ISynchronizer synchronizer = null!;

    public void Initialize(ISynchronizer synchronizer)
    {
        this.synchronizer = synchronizer;
        events.Add(this);
    }

    public void OnApplicationResume(TimeSpan inactivity)
    {
        if (synchronizer.IsSynchronizing || inactivity.TotalSeconds <= intervalThreshold) return;
        services.Log.Info($"{GetType().Name} sync {synchronizer} after sleep time {inactivity.TotalSeconds}s > {intervalThreshold}s");
        _ = services.Routines.Run(() => synchronizer.Synchronize());
    }

    public void Dispose() => events.Remove(this);
}
