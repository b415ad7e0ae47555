namespace Pawnhollow.Shelf;

/// <summary>Fades the element on its object and deactivates the object while it is invisible.</summary>
public sealed class UIFader : Component
{
    [Self] private readonly Element element = null!;
    private bool hasBegun;

    public double Duration { get; set; } = 0.2;

    public Ease EaseIn { get; set; } = Ease.ExpoInOut;

    /// <summary>If false, the object stays active while it is invisible.</summary>
    public bool AutoActivation { get; set; } = true;

    /// <summary>Starts invisible and inactive.</summary>
    public bool InactiveAtStart { get; init; }

    /// <summary>Opacity, 0 to 1. Setting it takes effect at once.</summary>
    public float Alpha
    {
        get => element.Opacity;
        set
        {
            if (element.Opacity == value) return;
            element.Opacity = value;
            if (AutoActivation) GameObject.Active = value > 0;
            AlphaChanged.Raise(value);
        }
    }

    /// <summary>Raised when <see cref="Alpha"/> is set, but not during a fade.</summary>
    public event Action<float>? AlphaChanged;

    /// <summary>Fades from the current opacity. A later call replaces this one.</summary>
    public void Fade(float alpha) => Fade(alpha, Duration, EaseIn);

    /// <inheritdoc cref="Fade(float)"/>
    public void Fade(float alpha, double duration, Ease ease)
    {
        Begin();
        if (Alpha == alpha) return;
        if (AutoActivation) GameObject.Active = true;
        StopRoutines();
        if (GameObject.IsActiveInTree) _ = Run(() => element.Fade(alpha, duration, ease, deactivateOnInvisible: AutoActivation));
        else Alpha = alpha;
    }

    protected override void OnCreated() => Begin();

    /// <summary>
    /// Initialises the opacity once. <see cref="Fade(float)"/> calls it too, because it may run before the object was ever active.
    /// </summary>
    private void Begin()
    {
        if (hasBegun) return;
        hasBegun = true;
        if (!InactiveAtStart) return;
        Alpha = 0;
        GameObject.Active = false;
    }
}
