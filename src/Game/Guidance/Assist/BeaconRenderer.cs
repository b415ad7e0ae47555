using System.Numerics;

namespace Pawnhollow;

/// <summary>Draws the <see cref="Beacon"/> on the same object. Fades in and out and bounces when it appears.</summary>
public class BeaconRenderer : Component
{
    private const float BumpSize = 1.65f;

    /// <summary>Delay between the animations of beacons with the same parent, in seconds.</summary>
    private const double BetweenBumps = 0.15;

    private Vector2 size;

    public bool Visible
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (value) GameObject.Active = true;
            if (IsActive) Fade();
        }
    } = true;

    public double FadeDuration { get; init; } = 0.4;

    /// <summary>Opacity from 0 to 1.</summary>
    protected virtual float Alpha { get; set; }

    protected override void OnCreated() => size = GameObject.Scale;

    protected override void OnEnabled()
    {
        Alpha = 0;
        Fade();
    }

    /// <summary>Fades from the current opacity.</summary>
    private void Fade()
    {
        StopRoutines();
        var (from, to) = (Alpha, Visible ? 1 : 0);
        if (Visible) _ = Run(Bump);
        _ = Run(async () => await Tween(FadeDuration * Math.Abs(to - from), Ease.QuadInOut, t => Alpha = float.Lerp(from, to, t)));
    }

    private async Task Bump()
    {
        GameObject.Scale = size;
        if (GameObject.SiblingIndex > 0) await Seconds(GameObject.SiblingIndex * BetweenBumps);
        await GameObject.Scale(size * BumpSize, 0.2, Ease.BackOut);
        await GameObject.Scale(size, 0.4, Ease.ExpoOut);
    }
}
