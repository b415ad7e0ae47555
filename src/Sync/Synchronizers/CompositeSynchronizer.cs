namespace Pawnhollow.Sync;

/// <summary>Several synchronisers of the same child as one: it is as far as the one that is furthest behind.</summary>
public sealed class CompositeSynchronizer : ISynchronizer
{
    private readonly ISynchronizationTrigger[] triggers;
    private SynchronizationState last;

    public CompositeSynchronizer(IEnumerable<ISynchronizer> synchronizers, IEnumerable<ISynchronizationTrigger>? triggers = null)
    {
        Synchronizers = [.. synchronizers];
        this.triggers = [.. triggers ?? []];
        last = State;
        foreach (var synchronizer in Synchronizers) synchronizer.StateChanged += _ => Compare();
    }

    public event Action<SynchronizationState>? StateChanged;

    public IReadOnlyList<ISynchronizer> Synchronizers { get; }

    public bool IsSynchronizing => Synchronizers.Any(synchronizer => synchronizer.IsSynchronizing);

    public SynchronizationState State => Synchronizers.Min(synchronizer => synchronizer.State);

    public bool HasMore => Synchronizers.Any(synchronizer => synchronizer.HasMore) || triggers.Any(trigger => trigger.HasMore);

    /// <summary>That of the first one that has any.</summary>
    public SynchronizationException? Fault => Synchronizers.Select(synchronizer => synchronizer.Fault).FirstOrDefault(fault => fault is not null);

    public void Initialize()
    {
        foreach (var synchronizer in Synchronizers) synchronizer.Initialize();
        foreach (var trigger in triggers) trigger.Initialize(this);
    }

    /// <summary>All begin at once, each from where it is itself.</summary>
    public async Task<SynchronizationState> Synchronize(SynchronizationState fromState, CancellationToken token = default)
    {
        await All(Synchronizers.Select(synchronizer => synchronizer.Synchronize(token)).ToArray());
        return State;
    }

    public void Dispose()
    {
        foreach (var synchronizer in Synchronizers) synchronizer.Dispose();
        foreach (var trigger in triggers) trigger.Dispose();
    }

    private void Compare()
    {
        var state = State;
        if (state == last) return;
        last = state;
        StateChanged.Raise(state);
    }
}
