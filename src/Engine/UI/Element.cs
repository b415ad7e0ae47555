using System.Collections;
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Base class of everything in the user interface. A screen is a tree of elements, written with their positions.</summary>
/// <example><code>
/// new Canvas("Title")
/// {
///     new Button(icon: "sound", clicked: Switch).At(Anchor.TopRight, 28, 28),
///     new Button(icon: "play", clicked: Play).At(Anchor.Middle, 0, -52),
/// }
/// </code></example>
public abstract class Element : AnchoredRectangle, IEnumerable
{
    private Action<ScreenShape>? arrange;
    private (ScreenShape Shape, float SpareHeight)? arrangedFor;
    private (GameObject Target, Vector2 Offset)? pin;

    protected Element(string? name = null) : base(name ?? "") => GameObject.Name = name ?? GetType().Name;

    /// <summary>Opacity of the element and its children, 0 to 1.</summary>
    public float Opacity { get; set; } = 1;

    /// <summary>Offset when drawn, to the right and upwards. Used for hops and shakes, because it doesn't affect the layout.</summary>
    public Vector2 Shift { get; set; }

    /// <summary>Disables all controls in the element.</summary>
    public bool Locked { get; set; }

    /// <summary>Whether the controls are disabled, because <see cref="Locked"/> is set on the element or a parent.</summary>
    public bool IsLocked => Locked || (ParentElement?.IsLocked ?? false);

    /// <summary>Excludes the element from the layout of rows, columns and grids.</summary>
    public bool IsFree { get; set; }

    /// <summary>If false, touches pass through the element and its children to what is behind.</summary>
    public bool Touchable { get; set; } = true;

    /// <summary>Blocks touches to everything behind the element.</summary>
    public bool Solid { get; set; }

    /// <summary>Clips the children to the element's bounds.</summary>
    public bool Clips { get; set; }

    /// <summary>Corner radius for clipping.</summary>
    public float Rounding { get; set; }

    /// <summary>Position of the pivot in the world, as seen by the main camera. Setting it moves the element there.</summary>
    public Vector2 WorldPosition
    {
        get
        {
            Canvas?.FollowCamera();
            SyncWithObject();
            return GameObject.WorldPosition;
        }
        set
        {
            Canvas?.FollowCamera();
            SyncWithObject();
            GameObject.WorldPosition = value;
        }
    }

    /// <summary>Centre of the element in the world, as seen by the main camera.</summary>
    public Vector2 WorldCentre
    {
        get
        {
            Canvas?.FollowCamera();
            SyncWithObject();
            return Vector2.Transform((Anchor.Middle - Pivot) * Size, GameObject.WorldMatrix);
        }
    }

    /// <summary>Centre of the element, in window pixels.</summary>
    public Vector2 ScreenPosition => Canvas is { } canvas ? canvas.ToScreen(this, (Anchor.Middle - Pivot) * Size) : default;

    public Canvas? Canvas => GameObject.FindAbove<Canvas>();

    /// <summary>Active child elements, from back to front.</summary>
    public IEnumerable<Element> Elements
    {
        get
        {
            foreach (var child in GameObject.Children)
            {
                if (child.Active && child.Element is { } element) yield return element;
            }
        }
    }

    /// <summary>Number of <see cref="ElementAnimations.FadeTo"/> calls so far. A running fade stops when a newer one has begun.</summary>
    internal int Fades { get; set; }

    /// <summary>The element's active touch area, or null.</summary>
    internal TouchArea? Receiver => GameObject.Find<TouchArea>() is { IsActive: true } area ? area : null;

    internal bool IsVisible => IsActive && Opacity > 0 && (ParentElement?.IsVisible ?? true);

    internal bool IsTouchable => Touchable && (ParentElement?.IsTouchable ?? true);

    /// <summary>Whether the element clips its children.</summary>
    internal bool IsWindow => Clips || Rounding > 0;

    /// <inheritdoc cref="Visual.IsRecordable"/>
    protected internal virtual bool IsRecordable => Kind.IsRecordable;

    /// <summary>
    /// Area that the element paints, relative to the pivot, including shadows and other parts outside of
    /// <see cref="AnchoredRectangle.Box"/>.
    /// </summary>
    protected internal virtual SKRect DrawBounds => Box;

    private Element? ParentElement => GameObject.Parent?.Element;

    public void Add(Element element)
    {
        GameObject.Add(element.GameObject);
        element.UpdatePosition();
    }

    /// <summary>Adds a world object. One world unit becomes one canvas unit.</summary>
    public void Add(GameObject gameObject) => GameObject.Add(gameObject);

    /// <summary>
    /// Runs the layout callbacks of <see cref="ElementLayoutExtensions.For"/> again, because they depend on something else that has
    /// changed.
    /// </summary>
    public void Rearrange() => arrangedFor = null;

    /// <summary>Converts a window position in pixels to canvas units relative to the pivot, y upwards.</summary>
    public Vector2 FromScreen(Vector2 point) => Canvas?.FromScreen(this, point) ?? default;

    IEnumerator IEnumerable.GetEnumerator() => Elements.GetEnumerator();

    /// <summary>
    /// Adds a layout callback. It runs before the element is first drawn and whenever the window's shape or spare height changes.
    /// </summary>
    internal void ArrangeFor(Action<ScreenShape> layout)
    {
        arrange += layout;
        arrangedFor = null;
    }

    /// <summary>Keeps the element at an offset from a world object, even when the object or the camera moves. Null ends this.</summary>
    internal void PinTo(GameObject? gameObject, Vector2 offset) => pin = gameObject is null ? null : (gameObject, offset);

    /// <summary>Draws the element without its children. <paramref name="box"/> is relative to the pivot, y downwards.</summary>
    protected internal virtual void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
    }

    private protected override void Adapt()
    {
        if (arrange is not null && Canvas is { } canvas && arrangedFor != (canvas.Shape, canvas.SpareHeight))
        {
            arrangedFor = (canvas.Shape, canvas.SpareHeight);
            arrange(canvas.Shape);
        }
        if (pin is not { } pinned) return;
        if (pinned.Target.IsAlive) WorldPosition = pinned.Target.WorldPosition + pinned.Offset;
        else pin = null;
    }
}
