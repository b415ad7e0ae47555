/*
 * Presents its synchronisers as one by reading state, faults and pending work from them on demand.
 * Initialize hands this object to the triggers, so a request from one fans out through
 * Synchronize. State events come back through UpdateState, which passes on only changes of the
 * combined state.
 */
namespace Pawnhollow.Sync;

/// <summary>Combines several synchronisers of one profile. Its state is the lowest of theirs.</summary>
public sealed class CompositeSynchronizer : ISynchronizer
{
    private readonly ISynchronizationTrigger[] triggers;
    private SynchronizationState last;

    public CompositeSynchronizer(IEnumerable<ISynchronizer> synchronizers, IEnumerable<ISynchronizationTrigger>? triggers = null)
    {
        Synchronizers = [.. synchronizers];
        this.triggers = [.. triggers ?? []];
        last = State;
        foreach (var synchronizer in Synchronizers) synchronizer.StateChanged += _ => UpdateState();
    }

    public event Action<SynchronizationState>? StateChanged;

    public IReadOnlyList<ISynchronizer> Synchronizers { get; }

    public bool IsSynchronizing => Synchronizers.Any(synchronizer => synchronizer.IsSynchronizing);

    public SynchronizationState State => Synchronizers.Min(synchronizer => synchronizer.State);

    public bool HasMore => Synchronizers.Any(synchronizer => synchronizer.HasMore) || triggers.Any(trigger => trigger.HasMore);

    /// <summary>The first fault, if possible of a synchroniser that has something unsent.</summary>
    public SynchronizationException? Fault =>
        Synchronizers.Select(synchronizer => synchronizer.Fault).OfType<SynchronizationException>().OrderBy(fault => fault.IsAllSent).FirstOrDefault();

    public void Initialize()
    {
        // Synchronisers come first, since a trigger may ask for a request as soon as it is
        // initialized.
        foreach (var synchronizer in Synchronizers) synchronizer.Initialize();
        foreach (var trigger in triggers) trigger.Initialize(this);
    }

    /// <summary>Starts all synchronisers at once. Each continues from its own state, not from <paramref name="fromState"/>.</summary>
    public async Task<SynchronizationState> Synchronize(SynchronizationState fromState, CancellationToken token = default)
    {
        // ToArray starts each request here, once; the query alone is lazy.
        await All(Synchronizers.Select(synchronizer => synchronizer.Synchronize(token)).ToArray());
        return State;
    }

    public void Dispose()
    {
        foreach (var synchronizer in Synchronizers) synchronizer.Dispose();
        foreach (var trigger in triggers) trigger.Dispose();
    }

    private void UpdateState()
    {
        var state = State;
        // With states 1 and 2, a rise from 2 to 3 leaves the lowest at 1, so nothing is raised.
        if (state == last) return;
        // Stored before raising, so that a change caused by a handler is compared with the new
        // state.
        last = state;
        StateChanged.Raise(state);
    }
}
