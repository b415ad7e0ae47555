namespace Pawnhollow.Shelf;

/// <summary>
/// A view that is led to its states "visible" and "invisible" by state animators, with other views that come and go with it.
/// <see cref="SetVisible"/> puts it there at once, <see cref="AnimateVisible"/> lets one see it.
/// </summary>
/// <example><code>
/// new Group("Settings") { ... }.With(
///     new ViewAsync { Visible = true },
///     new GroupAnimator { { "visible", new(1) }, { "invisible", new(0) } })
/// </code></example>
public class ViewAsync : Component, IViewAsync
{
    private StateAnimator[]? animators;
    private Routine? change;
    private bool isBeginning;
    private bool visible;

    /// <summary>Before it is created this only says how it starts.</summary>
    public bool Visible
    {
        get => visible;
        set
        {
            if (animators is null) visible = value;
            else SetVisible(value);
        }
    }

    /// <summary>Off, it stays as it was built until something shows or hides it.</summary>
    public bool InitializeOnAwake { get; init; } = true;

    /// <summary>What leads it; without a word, all state animators on its object.</summary>
    public IReadOnlyList<StateAnimator>? Animators { get; init; }

    /// <summary>Those that come and go with it.</summary>
    public List<ViewAsync> IncludedViews { get; init; } = [];

    /// <summary>Those that go when it comes. They don't come back by themselves.</summary>
    public List<ViewAsync> ExcludedViews { get; init; } = [];

    public event Action<IView>? VisibleChanged;

    private IEnumerable<StateAnimator> Leading => animators ?? Animators ?? [.. GameObject.All<StateAnimator>()];

    public void SetVisible(bool visible)
    {
        if (this.visible == visible) return;
        this.visible = visible;
        change?.Stop();
        Apply(visible);
        VisibleChanged.Raise(this);
    }

    public async Task AnimateVisible(bool visible)
    {
        this.visible = visible;
        VisibleChanged.Raise(this);
        change?.Stop();
        if (!GameObject.IsActiveInTree)
        {
            Apply(visible);
            return;
        }
        // Two views that belong to each other would otherwise call each other without end.
        if (isBeginning) return;
        isBeginning = true;
        try
        {
            change = Run(() => Play(visible));
        }
        finally
        {
            isBeginning = false;
        }
        await change.Completed();
    }

    public async Task Settled()
    {
        while (change is { IsRunning: true } running) await running.Completed();
    }

    protected override void OnCreated()
    {
        animators = [.. Leading];
        if (InitializeOnAwake) Apply(visible);
    }

    /// <summary>Comes or goes with all that belongs to it, and ends when everything has arrived.</summary>
    protected virtual Task Play(bool visible) => All(
    [
        .. IncludedViews.Select(view => view.AnimateVisible(visible)),
        .. visible ? ExcludedViews.Select(view => view.AnimateVisible(false)) : [],
        .. Leading.Select(animator => animator.Play(StateOf(visible))),
    ]);

    private static string StateOf(bool visible) => visible ? "visible" : "invisible";

    private void Apply(bool visible)
    {
        foreach (var animator in Leading) animator.SetState(StateOf(visible));
        foreach (var view in IncludedViews) view.IfAlive()?.SetVisible(visible);
        if (!visible) return;
        foreach (var view in ExcludedViews) view.IfAlive()?.SetVisible(false);
    }
}
