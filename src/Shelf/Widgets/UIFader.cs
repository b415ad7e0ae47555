namespace Pawnhollow.Shelf;

/// <summary>Fades the element on its object, which sleeps while it can't be seen.</summary>
public sealed class UIFader : Component
{
    [Self] private readonly Element element = null!;
    private bool hasBegun;

    public double Duration { get; set; } = 0.2;

    public Ease EaseIn { get; set; } = Ease.ExpoInOut;

    /// <summary>Off, the element stays awake when it is unseen.</summary>
    public bool AutoActivation { get; set; } = true;

    /// <summary>It starts unseen and asleep.</summary>
    public bool InactiveAtStart { get; init; }

    /// <summary>From 0 to 1. Setting it shows it at once.</summary>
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

    /// <summary>It was set to another value at once. What fades says nothing.</summary>
    public event Action<float>? AlphaChanged;

    /// <summary>Fades from how it is now. A later call takes over.</summary>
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

    /// <summary>It may be shown before it has ever been awake.</summary>
    private void Begin()
    {
        if (hasBegun) return;
        hasBegun = true;
        if (!InactiveAtStart) return;
        Alpha = 0;
        GameObject.Active = false;
    }
}
