using System.Collections;
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A part of the interface with an object of its own. A screen is written as a tree of them, each with its place.</summary>
/// <example><code>
/// new Canvas("Title")
/// {
///     new Button(icon: "sound", clicked: Switch).At(Anchor.TopRight, 28, 28),
///     new PrimaryButton(clicked: Play).At(Anchor.Middle, 0, -52),
/// }
/// </code></example>
public abstract class Element : AnchoredRectangle, IEnumerable
{
    private Action<ScreenShape>? arrange;
    private (ScreenShape Shape, float SpareHeight)? arrangedFor;
    private (GameObject Thing, Vector2 Beside)? pin;

    protected Element(string? name = null) : base(name ?? "") => GameObject.Name = name ?? GetType().Name;

    /// <summary>From 0, unseen, to 1, with all that lies in it.</summary>
    public float Opacity { get; set; } = 1;

    /// <summary>So far from its place it is drawn, to the right and upwards: for hops and shakes that move nothing else.</summary>
    public Vector2 Shift { get; set; }

    /// <summary>Locked, no control in it can be used.</summary>
    public bool Locked { get; set; }

    /// <summary>Whether it or something above it is locked.</summary>
    public bool IsLocked => Locked || (Above?.IsLocked ?? false);

    /// <summary>Rows, columns and grids leave it where it is.</summary>
    public bool IsFree { get; set; }

    /// <summary>Off, touches go through it and all that lies in it to what is behind.</summary>
    public bool Touchable { get; set; } = true;

    /// <summary>Nothing behind it can be touched through it.</summary>
    public bool Solid { get; set; }

    /// <summary>Shows what lies in it only inside its rectangle.</summary>
    public bool Clips { get; set; }

    /// <summary>Clips with corners that are so round.</summary>
    public float Rounding { get; set; }

    /// <summary>Fills its rectangle, and what lies in it is seen only where this picture is drawn.</summary>
    public Picture? Stencil { get; set; }

    /// <summary>Its pivot in the world, under the main camera. Setting it moves the element there.</summary>
    public Vector2 WorldPosition
    {
        get
        {
            Canvas?.FollowCamera();
            Follow();
            return GameObject.WorldPosition;
        }
        set
        {
            Canvas?.FollowCamera();
            Follow();
            GameObject.WorldPosition = value;
        }
    }

    /// <summary>Its middle, in pixels of the window.</summary>
    public Vector2 ScreenPosition => Canvas is { } canvas ? canvas.ToScreen(this, (Anchor.Middle - Pivot) * Size) : default;

    public Canvas? Canvas => GameObject.FindAbove<Canvas>();

    /// <summary>The elements that lie in it, from back to front, without those that sleep.</summary>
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

    /// <summary>How often <see cref="ElementAnimations.FadeTo"/> has begun.</summary>
    internal int Fades { get; set; }

    /// <summary>What takes the touches on it, if anything does.</summary>
    internal TouchArea? Receiver => GameObject.Find<TouchArea>() is { IsActive: true } area ? area : null;

    internal bool IsSeen => IsActive && Opacity > 0 && (Above?.IsSeen ?? true);

    internal bool IsTouchable => Touchable && (Above?.IsTouchable ?? true);

    /// <summary>Whether anything in it can be cut off at its edge.</summary>
    internal bool IsWindow => Clips || Rounding > 0 || Stencil is not null;

    /// <inheritdoc cref="Visual.IsRecordable"/>
    protected internal virtual bool IsRecordable => Kind.IsNoted;

    /// <summary>All that it draws on around its pivot, shadows included.</summary>
    protected internal virtual SKRect DrawBounds => Box;

    private Element? Above => GameObject.Parent?.Element;

    public void Add(Element element)
    {
        GameObject.Add(element.GameObject);
        element.UpdatePosition();
    }

    /// <summary>Something of the world, for which one unit is one canvas unit here; see <see cref="GameObjectView"/>.</summary>
    public void Add(GameObject gameObject) => GameObject.Add(gameObject);

    /// <summary>Places it anew for the shape of the window, since its place there depends on something else that has changed.</summary>
    public void Rearrange() => arrangedFor = null;

    /// <summary>A point of the window, in pixels, as it is seen from its pivot, upwards.</summary>
    public Vector2 FromScreen(Vector2 point) => Canvas?.FromScreen(this, point) ?? default;

    IEnumerator IEnumerable.GetEnumerator() => Elements.GetEnumerator();

    /// <summary>Has it placed anew whenever the window takes another shape or has more room to spare, and once before it is first seen.</summary>
    internal void ArrangeFor(Action<ScreenShape> place)
    {
        arrange += place;
        arrangedFor = null;
    }

    /// <summary>Keeps it beside a thing of the world, wherever that goes and wherever the camera looks.</summary>
    internal void PinTo(GameObject? gameObject, Vector2 beside) => pin = gameObject is null ? null : (gameObject, beside);

    /// <summary>Draws it without what lies in it. The box lies around its pivot, y downwards.</summary>
    protected internal virtual void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
    }

    /// <summary>Whether a point of its rectangle, from 0, 0 at the upper left to 1, 1, belongs to what it shows.</summary>
    protected internal virtual bool HitTest(Vector2 point) => true;

    private protected override void Adapt()
    {
        if (arrange is not null && Canvas is { } canvas && arrangedFor != (canvas.Shape, canvas.SpareHeight))
        {
            arrangedFor = (canvas.Shape, canvas.SpareHeight);
            arrange(canvas.Shape);
        }
        if (pin is not { } place) return;
        if (place.Thing.IsAlive) WorldPosition = place.Thing.WorldPosition + place.Beside;
        else pin = null;
    }
}
