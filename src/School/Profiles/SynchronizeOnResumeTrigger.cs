using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Syncs a profile again when the game resumes after a while in the background.</summary>
/// <param name="profile">The profile.</param>
/// <param name="children">The profile list, which is notified if the sync has changed the profile.</param>
/// <param name="events">Source of the resume event.</param>
/// <param name="services">Log, and scope in which the sync runs.</param>
/// <param name="intervalThreshold">Minimum time in the background, in seconds.</param>
public sealed class SynchronizeOnResumeTrigger(IProfile profile, IProfileManager children, IApplicationEventManager events,
    SynchronizerServices services, int intervalThreshold) : ISynchronizationTrigger, IApplicationResumeHandler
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
        _ = services.Routines.Run(() => children.UpdateAfter(profile, () => synchronizer.Synchronize()));
    }

    public void Dispose() => events.Remove(this);
}
