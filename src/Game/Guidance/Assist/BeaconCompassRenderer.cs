namespace Pawnhollow;

/// <summary>Lets all that is drawn on and below its object appear and vanish, in the world or in the interface.</summary>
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

    /// <summary>Put away, it could not fade.</summary>
    protected override void OnEnabled()
    {
        Draw(0);
        Fade();
    }

    /// <summary>Goes on from how far it has come.</summary>
    private void Fade()
    {
        StopRoutines();
        var (from, to) = (alpha, Visible ? 1 : 0);
        _ = Run(async () => await Tween(FadeDuration * Math.Abs(to - from), Ease.QuadInOut, t => Draw(float.Lerp(from, to, t))));
    }

    private void Draw(float opacity)
    {
        alpha = opacity;
        foreach (var renderer in renderers) renderer.Opacity = opacity;
        if (GameObject.Find<Element>() is { } element) element.Opacity = opacity;
    }
}
