namespace Pawnhollow.Framework;

/// <summary>
/// A part of the screen that comes and goes: a menu, a banner, a counter. It is shown by the handlers on its object, or by an
/// animator with the flag "visible"; without either its object wakes and sleeps. Most of the game uses
/// <see cref="AnimateVisible"/>; <see cref="SetVisible"/> also tells those who follow the view.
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
    private bool wasTold;
    private bool isAnimating;
    private int changes;
    private double animatedAt;
    private Routine? change;

    /// <inheritdoc/>
    public bool Visible
    {
        get => visible;
        set => SetVisible(value);
    }

    /// <summary>Whether it starts unseen, unless it was shown before that.</summary>
    public bool InvisibleOnStart { get; set; }

    /// <summary>What wakes and sleeps when nothing else shows the view; without one, its own object.</summary>
    public GameObject? Root { get; set; }

    /// <summary>Shows and hides it by its flag "visible", when the view is animated.</summary>
    public Animator? Animator { get; set; }

    /// <summary>Those that are away while this one is there.</summary>
    public List<View> ExcludeViews { get; init; } = [];

    /// <summary>Those that come and go with it.</summary>
    public List<View> IncludeViews { get; init; } = [];

    public event Action<IView>? VisibleChanged;

    /// <summary>Hears of every <see cref="AnimateVisible"/>, the first in the first frame.</summary>
    public event Action<bool>? VisibleAnimated;

    private double Time => Animator?.GameObject.Time ?? Game.Clock.Time;

    /// <summary>Lets it come or go in its own way. Only <see cref="VisibleAnimated"/> hears of it.</summary>
    public void AnimateVisible(bool visible) => AnimateVisible(visible, withHandlers: true);

    private void AnimateVisible(bool visible, bool withHandlers)
    {
        // Two views that exclude each other would otherwise never come to an end.
        if (isAnimating) return;
        isAnimating = true;
        try
        {
            this.visible = visible;
            wasTold = true;
            changes++;
            VisibleAnimated.Raise(visible);
            OnAnimateVisible(visible);
            if (withHandlers && handlers.Length > 0) Begin(visible);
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
        wasTold = true;
        var own = ++changes;
        if (!isInitialized)
        {
            // Its object has yet to wake: it is shown or hidden then.
            if (hasChanged) VisibleChanged.Raise(this);
            if (visible && IsAlive) GameObject.Active = true;
            return;
        }
        if (hasChanged)
        {
            OnSetVisible(visible);
            VisibleChanged.Raise(this);
            // A listener may have called it back.
            if (own != changes) return;
        }
        if (visible) GameObject.Active = true;
        Begin(visible);
    }

    public async Task Settled()
    {
        while (change is { IsRunning: true } running) await running.Completed();
        if (Animator is not { IsActive: true } animator) return;
        // Its flag leads to another state within this frame.
        if (Time == animatedAt) await EndOfFrame();
        await Until(() => !animator.IsActive || Time >= animatedAt + animator.Length);
    }

    /// <summary>Stands as it should, without any movement, and learns who takes part in its coming and going.</summary>
    public void Initialize(bool visible)
    {
        handlers = [.. GameObject.All<IViewHandler>().Where(handler => handler != this && handler.Enabled)];
        this.visible = visible;
        InitializeOthers();
        isInitialized = true;
    }

    /// <summary>What the view itself does before its handlers begin.</summary>
    public virtual async Task SetVisibleAnimation(bool visible)
    {
        Switch(visible);
        await Frame();
    }

    /// <summary>Who is put to sleep on its way is there, or gone, when it wakes.</summary>
    protected override void OnDisabled()
    {
        if (change is not { IsRunning: true } || handlers.Length == 0) return;
        change.Stop();
        InitializeOthers();
    }

    protected override void OnStarted()
    {
        Initialize(visible && (wasTold || !InvisibleOnStart));
        // Nothing comes or goes now, so its handlers have nothing to do.
        AnimateVisible(visible, withHandlers: false);
    }

    /// <summary>Shows or hides what belongs to it, when it is animated.</summary>
    protected virtual void OnAnimateVisible(bool visible)
    {
        if (Animator is null)
        {
            OnSetVisible(visible);
            return;
        }
        Switch(visible);
        foreach (var view in ExcludeViews) view.IfAlive()?.AnimateVisible(!visible);
        foreach (var view in IncludeViews) view.IfAlive()?.AnimateVisible(visible);
    }

    /// <summary>Shows or hides what belongs to it.</summary>
    protected virtual void OnSetVisible(bool visible)
    {
        Switch(visible);
        foreach (var view in ExcludeViews) view.IfAlive()?.SetVisible(!visible);
        foreach (var view in IncludeViews) view.IfAlive()?.SetVisible(visible);
    }

    private void InitializeOthers()
    {
        foreach (var initializer in GameObject.All<IViewInitializer>().ToArray())
        {
            if (initializer != this) initializer.Initialize(visible);
        }
    }

    /// <summary>
    /// Tells the animator whether the view is visible. Without an animator and without handlers, the object wakes or goes to sleep instead.
    /// </summary>
    private void Switch(bool visible)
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

    private void Begin(bool visible)
    {
        change?.Stop();
        if (!GameObject.IsActiveInTree) return;
        change = Run(async () =>
        {
            await SetVisibleAnimation(visible);
            await All(handlers.Select(handler => handler.SetVisibleAnimation(visible)));
        });
    }
}
