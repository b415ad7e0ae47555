namespace Pawnhollow.Shelf;

/// <summary>
/// A view shown and hidden by state animators with the states "visible" and "invisible", together with its related views. <see
/// cref="SetVisible"/> changes it at once, <see cref="AnimateVisible"/> plays the animation.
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

    /// <summary>Before creation, sets the initial state; afterwards, changes the view at once.</summary>
    public bool Visible
    {
        get => visible;
        set
        {
            if (animators is null) visible = value;
            else SetVisible(value);
        }
    }

    /// <summary>If false, the view keeps its built appearance until it is first shown or hidden.</summary>
    public bool InitializeOnAwake { get; init; } = true;

    /// <summary>The animators to play. Default: all state animators of the object.</summary>
    public IReadOnlyList<StateAnimator>? Animators { get; init; }

    /// <summary>Views that are shown and hidden together with this one.</summary>
    public List<ViewAsync> IncludedViews { get; init; } = [];

    /// <summary>Views that are hidden when this one is shown. They are not shown again automatically.</summary>
    public List<ViewAsync> ExcludedViews { get; init; } = [];

    public event Action<IView>? VisibleChanged;

    private IEnumerable<StateAnimator> Leading => animators ?? Animators ?? [.. GameObject.All<StateAnimator>()];

    public void SetVisible(bool visible)
    {
        if (this.visible == visible) return;
        this.visible = visible;
        change?.Stop();
        ApplyVisible(visible);
        VisibleChanged.Raise(this);
    }

    public async Task AnimateVisible(bool visible)
    {
        this.visible = visible;
        VisibleChanged.Raise(this);
        change?.Stop();
        if (!GameObject.IsActiveInTree)
        {
            ApplyVisible(visible);
            return;
        }
        // Two views that include each other would call each other endlessly.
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
        if (InitializeOnAwake) ApplyVisible(visible);
    }

    /// <summary>Animates this view and its related views; completes when all animations have ended.</summary>
    protected virtual Task Play(bool visible) => All(
    [
        .. IncludedViews.Select(view => view.AnimateVisible(visible)),
        .. visible ? ExcludedViews.Select(view => view.AnimateVisible(false)) : [],
        .. Leading.Select(animator => animator.Play(StateOf(visible))),
    ]);

    /// <summary>Shows or hides this view and its related views without an animation.</summary>
    protected virtual void ApplyVisible(bool visible)
    {
        foreach (var animator in Leading) animator.SetState(StateOf(visible));
        foreach (var view in IncludedViews) view.IfAlive()?.SetVisible(visible);
        if (!visible) return;
        foreach (var view in ExcludedViews) view.IfAlive()?.SetVisible(false);
    }

    private static string StateOf(bool visible) => visible ? "visible" : "invisible";
}
