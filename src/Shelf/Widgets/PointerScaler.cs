/*
 * Pointer events choose between two sizes, the native scale and the native scale times
 * ScaleFactor, and SetLarge turns that choice into an animation. All size changes end in Scale,
 * which keeps one running routine in scaling. isPointerInside remembers the hover state for
 * changes that come from elsewhere, such as SetNativeScale or a release.
 */
namespace Pawnhollow.Shelf;

/// <summary>Enlarges its object while the mouse is over it, or while it is pressed.</summary>
public sealed class PointerScaler : Component
{
    [Self] private readonly TouchArea touches = null!;

    private float nativeScale;
    private bool isPointerInside;
    private Routine? scaling;

    /// <summary>Grows when pressed instead of when the mouse is over it.</summary>
    public bool GrowsWhenPressed { get; init; }

    public float ScaleFactor { get; init; } = 1.5f;

    public double EnterDuration { get; init; } = 0.2;

    public double ExitDuration { get; init; } = 0.2;

    public Ease EnterEase { get; init; } = Ease.ExpoOut;

    public Ease ExitEase { get; init; } = Ease.ExpoOut;

    /// <summary>The scale when it is neither pressed nor under the mouse.</summary>
    public float NativeScale => nativeScale;

    public void SetNativeScale(float scale, bool animate = true)
    {
        if (scale == nativeScale) return;
        nativeScale = scale;
        // With native scale 2 and factor 1.5, a hovered object grows to 3. Without animation, only
        // the stored value changes here, and the next pointer event applies it.
        if (animate) Scale(isPointerInside ? scale * ScaleFactor : scale, EnterDuration, EnterEase);
    }

    protected override void OnCreated()
    {
        nativeScale = GameObject.Scale.X;
        touches.Entered += _ => Enter(true);
        touches.Left += _ => Enter(false);
        // In hover mode a press shrinks the object to its native scale, and the release enlarges
        // it again if the mouse is still inside.
        touches.Pressed += _ => SetLarge(GrowsWhenPressed);
        touches.Released += _ =>
        {
            if (GrowsWhenPressed) SetLarge(false);
            else if (isPointerInside) SetLarge(true);
        };
    }

    protected override void OnDisabled() => isPointerInside = false;

    private void Enter(bool isInside)
    {
        isPointerInside = isInside;
        if (!GrowsWhenPressed) SetLarge(isInside);
    }

    private void SetLarge(bool isLarge)
    {
        if (isLarge) Scale(nativeScale * ScaleFactor, EnterDuration, EnterEase);
        else Scale(nativeScale, ExitDuration, ExitEase);
    }

    private void Scale(float to, double duration, Ease ease)
    {
        // Stops the previous animation first, or two would write the scale at once.
        scaling?.Stop();
        if (IsActive) scaling = Run(() => GameObject.Scale(to, duration, ease));
        else GameObject.Scale = new System.Numerics.Vector2(to);
    }
}
