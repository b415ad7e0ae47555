using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Retries failed syncs. Tries one pupil every few seconds, on every screen, so that the offline notice disappears soon after the connection
/// is back. As soon as a sync succeeds, retries all others.
/// </summary>
public sealed class SyncRetrier(IProfileManager children, ProfileSynchronizerManager synchronizers, PupilEditor editor, WaitIndicator indicator,
    RoutineScope routineScope) : IStartable, IDisposable
{
    /// <summary>Seconds between two tries.</summary>
    private const double BetweenTries = 10;

    private HashSet<string> synchronized = [];
    private int nextIndex;

    /// <summary>
    /// Pupils whose last sync failed. Empty while a user waits: a failed rename is undone only after that, and a retry would send the name again.
    /// </summary>
    private IProfile[] Failed => indicator.View.Visible ? [] : [.. children.Where(child => child.IsOnline
        && synchronizers.GetOrCreate(child) is { State: SynchronizationState.Faulted, IsSynchronizing: false })];

    public void Start()
    {
        synchronizers.StateChanged += OnStateChanged;
        _ = routineScope.Run(async () =>
        {
            while (true)
            {
                await RealSeconds(BetweenTries);
                if (Failed is { Length: > 0 } failed) editor.Send(failed[nextIndex++ % failed.Length], isChanged: false);
            }
        });
    }

    public void Dispose() => synchronizers.StateChanged -= OnStateChanged;

    /// <summary>Retries all failed syncs at once, in the background.</summary>
    public void TryAll()
    {
        foreach (var pupil in Failed) editor.Send(pupil, isChanged: false);
    }

    private void OnStateChanged()
    {
        var before = synchronized;
        synchronized = [.. children.Where(child => child.IsOnline && synchronizers.GetOrCreate(child).State == SynchronizationState.Synchronized)
            .Select(child => child.Id)];
        if (!synchronized.IsSubsetOf(before)) TryAll();
    }
}
