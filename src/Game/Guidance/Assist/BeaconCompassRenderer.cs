namespace Pawnhollow;

/// <summary>Fades the compass in and out when <see cref="Visible"/> changes, with all visuals on its object and on child objects.</summary>
public sealed class BeaconCompassRenderer : Component
{
    private Visual[] renderers = [];
    private float alpha;

    public bool Visible
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (IsActive) Fade();
        }
    }

    public double FadeDuration { get; init; } = 0.3;

    protected override void OnCreated() => renderers = [.. GameObject.AllBelow<Visual>(includeInactive: true)];

    /// <summary>Starts at 0 and fades in if needed: an inactive object can't run the animation.</summary>
    protected override void OnEnabled()
    {
        SetOpacity(0);
        Fade();
    }

    /// <summary>Fades from the current opacity.</summary>
    private void Fade()
    {
        StopRoutines();
        var (from, to) = (alpha, Visible ? 1 : 0);
        _ = Run(async () => await Tween(FadeDuration * Math.Abs(to - from), Ease.QuadInOut, t => SetOpacity(float.Lerp(from, to, t))));
    }

    private void SetOpacity(float opacity)
    {
        alpha = opacity;
        foreach (var renderer in renderers) renderer.Opacity = opacity;
        if (GameObject.Find<Element>() is { } element) element.Opacity = opacity;
    }
}
