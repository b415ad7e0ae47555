using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Sends again what could not be sent of some pupils, and asks for those who have not come. Every few seconds it tries one of them, on every
/// screen, so that the sign of a missing connection goes soon after the connection is back. As soon as anything arrives, all others follow.
/// </summary>
public sealed class SyncRetrier(IProfileManager children, ProfileSynchronizerManager synchronizers, PupilEditor editor, PupilImport import, ClassJoiner classes,
    RoutineScope routineScope) : IStartable, IDisposable
{
    /// <summary>So often it finds out whether there is an answer again, in seconds.</summary>
    private const double BetweenTries = 10;

    private HashSet<string> arrived = [];
    private int turn;

    private IProfile[] Waiting => [.. children.Where(child => child.IsOnline
        && synchronizers.GetOrCreate(child) is { State: SynchronizationState.Faulted, IsSynchronizing: false })];

    public void Start()
    {
        synchronizers.StateChanged += Look;
        _ = routineScope.Run(async () =>
        {
            while (true)
            {
                await RealSeconds(BetweenTries);
                if (Waiting is { Length: > 0 } waiting) editor.Send(waiting[turn++ % waiting.Length], isChanged: false);
                import.Retry();
                classes.Retry();
            }
        });
    }

    public void Dispose() => synchronizers.StateChanged -= Look;

    public void TryAll()
    {
        foreach (var pupil in Waiting) editor.Send(pupil, isChanged: false);
        import.Retry();
    }

    private void Look()
    {
        var before = arrived;
        arrived = [.. children.Where(child => child.IsOnline && synchronizers.GetOrCreate(child).State == SynchronizationState.Synchronized).Select(child => child.Id)];
        if (!arrived.IsSubsetOf(before)) TryAll();
    }
}
