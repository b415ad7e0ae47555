namespace Pawnhollow.Framework;

/// <summary>
/// A part of the screen that can be shown and hidden, such as a menu, a banner or a counter. Handlers on its object animate it, or an
/// animator with the flag "visible"; without either, the object is activated and deactivated. Most code calls
/// <see cref="AnimateVisible(bool)"/>; <see cref="SetVisible"/> also raises <see cref="VisibleChanged"/>.
/// </summary>
/// <example><code>
/// new Group("Menu") { ... }.With(new View { InvisibleOnStart = true }, new GroupViewAnimator())
/// </code></example>
public class View : Component, IView, IViewHandler, IViewInitializer
{
    private const string VisibleFlag = "visible";

    private IViewHandler[] handlers = [];
    private bool visible = true;
    private bool isInitialized;
    private bool isStateSet;
    private bool isAnimating;
    private int changeCount;
    private double animatedAt;
    private Routine? animation;

    /// <inheritdoc/>
    public bool Visible
    {
        get => visible;
        set => SetVisible(value);
    }

    /// <summary>Whether the view starts hidden. Ignored if code has shown it before it starts.</summary>
    public bool InvisibleOnStart { get; set; }

    /// <summary>Object to activate and deactivate if there is neither a handler nor an animator. Default: the view's own object.</summary>
    public GameObject? Root { get; set; }

    /// <summary>Shows and hides the view by its flag "visible".</summary>
    public Animator? Animator { get; set; }

    /// <summary>Views that are hidden while this one is shown, and shown while it is hidden.</summary>
    public List<View> ExcludeViews { get; init; } = [];

    /// <summary>Views that are shown and hidden together with this one.</summary>
    public List<View> IncludeViews { get; init; } = [];

    public event Action<IView>? VisibleChanged;

    /// <summary>
    /// Raised by every call of <see cref="AnimateVisible(bool)"/>, even if nothing changes, and once when the view starts.
    /// </summary>
    public event Action<bool>? VisibleAnimated;

    private double Time => Animator?.GameObject.Time ?? Game.Clock.Time;

    /// <summary>Starts to show or hide the view. Raises <see cref="VisibleAnimated"/>, but not <see cref="VisibleChanged"/>.</summary>
    public void AnimateVisible(bool visible) => AnimateVisible(visible, withHandlers: true);

    private void AnimateVisible(bool visible, bool withHandlers)
    {
        // Two views that exclude each other would call each other forever.
        if (isAnimating) return;
        isAnimating = true;
        try
        {
            this.visible = visible;
            isStateSet = true;
            changeCount++;
            VisibleAnimated.Raise(visible);
            OnAnimateVisible(visible);
            if (withHandlers && handlers.Length > 0) StartAnimation(visible);
        }
        finally
        {
            isAnimating = false;
        }
    }

    public void SetVisible(bool visible)
    {
        var hasChanged = this.visible != visible;
        this.visible = visible;
        isStateSet = true;
        var thisChange = ++changeCount;
        if (!isInitialized)
        {
            // The view has not started yet, so only report the change: OnStarted applies it.
            if (hasChanged) VisibleChanged.Raise(this);
            if (visible && IsAlive) GameObject.Active = true;
            return;
        }
        if (hasChanged)
        {
            OnSetVisible(visible);
            VisibleChanged.Raise(this);
            // A listener may have changed the state again.
            if (thisChange != changeCount) return;
        }
        if (visible) GameObject.Active = true;
        StartAnimation(visible);
    }

    public async Task Settled()
    {
        while (animation is { IsRunning: true } running) await running.Completed();
        if (Animator is not { IsActive: true } animator) return;
        // The animator reacts to its flag only later in this frame.
        if (Time == animatedAt) await EndOfFrame();
        await Until(() => !animator.IsActive || Time >= animatedAt + animator.Length);
    }

    /// <summary>Applies the state without an animation and collects the handlers.</summary>
    public void Initialize(bool visible)
    {
        handlers = [.. GameObject.All<IViewHandler>().Where(handler => handler != this && handler.Enabled)];
        this.visible = visible;
        InitializeParts();
        isInitialized = true;
    }

    /// <summary>Shows or hides the view itself. Runs before the handlers.</summary>
    public virtual async Task SetVisibleAnimation(bool visible)
    {
        ApplyState(visible);
        await Frame();
    }

    /// <summary>Ends a running animation with its final state, so that the view is right when its object is activated again.</summary>
    protected override void OnDisabled()
    {
        if (animation is not { IsRunning: true } || handlers.Length == 0) return;
        animation.Stop();
        InitializeParts();
    }

    protected override void OnStarted()
    {
        Initialize(visible && (isStateSet || !InvisibleOnStart));
        // The initial state has just been applied without an animation, so the handlers have nothing to do.
        AnimateVisible(visible, withHandlers: false);
    }

    /// <summary>
    /// Applies the state to this view and to <see cref="IncludeViews"/>, and the opposite one to <see cref="ExcludeViews"/>. Called by
    /// <see cref="AnimateVisible(bool)"/>.
    /// </summary>
    protected virtual void OnAnimateVisible(bool visible)
    {
        if (Animator is null)
        {
            OnSetVisible(visible);
            return;
        }
        ApplyState(visible);
        foreach (var view in ExcludeViews) view.IfAlive()?.AnimateVisible(!visible);
        foreach (var view in IncludeViews) view.IfAlive()?.AnimateVisible(visible);
    }

    /// <summary>
    /// Applies the state to this view and to <see cref="IncludeViews"/>, and the opposite one to <see cref="ExcludeViews"/>. Called by
    /// <see cref="SetVisible"/> on a change.
    /// </summary>
    protected virtual void OnSetVisible(bool visible)
    {
        ApplyState(visible);
        foreach (var view in ExcludeViews) view.IfAlive()?.SetVisible(!visible);
        foreach (var view in IncludeViews) view.IfAlive()?.SetVisible(visible);
    }

    private void InitializeParts()
    {
        foreach (var initializer in GameObject.All<IViewInitializer>().ToArray())
        {
            if (initializer != this) initializer.Initialize(visible);
        }
    }

    /// <summary>
    /// Sets the flag of the animator. Without an animator and without handlers, activates or deactivates the object instead.
    /// </summary>
    private void ApplyState(bool visible)
    {
        if (visible) GameObject.Active = true;
        if (Animator is not null)
        {
            Animator.Set(VisibleFlag, visible);
            animatedAt = Time;
        }
        else if (handlers.Length == 0)
        {
            (Root ?? GameObject).Active = visible;
        }
    }

    private void StartAnimation(bool visible)
    {
        animation?.Stop();
        if (!GameObject.IsActiveInTree)
        {
            // Nothing can be animated on an inactive object, so apply the final state at once.
            if (handlers.Length > 0) InitializeParts();
            return;
        }
        animation = Run(async () =>
        {
            await SetVisibleAnimation(visible);
            await All(handlers.Select(handler => handler.SetVisibleAnimation(visible)));
        });
    }
}
