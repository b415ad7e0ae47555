using System.Collections;
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A rectangle of the interface, with an object of its own. It hangs between two anchors in the rectangle above it, in canvas
/// units, upwards and to the right. All its measures are views of one state and agree after every change.
/// </summary>
/// <remarks>
/// A screen is written as a tree, each part with its place:
/// <code>
/// new Canvas("Title")
/// {
///     new Button("sound", clicked: Switch).At(Anchor.TopRight, 28, 28),
///     new Flower(clicked: Play).At(Anchor.Middle, 0, -52),
/// }
/// </code>
/// </remarks>
public abstract class Element : Component, IEnumerable
{
    private Vector2 anchorMin = Anchor.Middle;
    private Vector2 anchorMax = Anchor.Middle;
    private Vector2 pivot = Anchor.Middle;
    private Vector2 anchoredPosition;
    private Vector2 sizeDelta;
    private Vector2 size;
    private Thing? placedIn;
    private Vector2 placedAt;
    private float? ownWidth;
    private float? ownHeight;
    private bool isPut;
    private bool fillsX;
    private bool fillsY;
    private bool mustFit = true;
    private bool mustPlace = true;
    private Action<ScreenShape>? arrange;
    private ScreenShape? arrangedFor;
    private (Thing Thing, Vector2 Beside)? pin;

    protected Element(string? name = null) => _ = new Thing(name ?? GetType().Name, this);

    /// <summary>The point of the rectangle above at which its lower left corner hangs.</summary>
    public Vector2 AnchorMin
    {
        get => anchorMin;
        set
        {
            isPut = false;
            Set(ref anchorMin, value);
        }
    }

    /// <summary>The point of the rectangle above at which its upper right corner hangs. Apart from the other it stretches.</summary>
    public Vector2 AnchorMax
    {
        get => anchorMax;
        set
        {
            isPut = false;
            Set(ref anchorMax, value);
        }
    }

    /// <summary>The point in it around which it turns and grows, and which <see cref="AnchoredPosition"/> places.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set => Set(ref pivot, value);
    }

    /// <summary>Where its pivot lies, seen from its anchors.</summary>
    public Vector2 AnchoredPosition
    {
        get
        {
            Follow();
            return anchoredPosition;
        }
        set
        {
            Follow();
            Set(ref anchoredPosition, value);
        }
    }

    /// <summary>How much larger it is than the space between its anchors.</summary>
    public Vector2 SizeDelta
    {
        get
        {
            Follow();
            return sizeDelta;
        }
        set
        {
            (ownWidth, ownHeight) = (value.X, value.Y);
            Set(ref sizeDelta, value);
            Above?.Refit();
        }
    }

    /// <summary>Its lower left corner, seen from the anchor of that corner.</summary>
    public Vector2 OffsetMin
    {
        get => AnchoredPosition - SizeDelta * pivot;
        set
        {
            var change = value - OffsetMin;
            anchoredPosition += change * (Vector2.One - pivot);
            Grow(-change);
        }
    }

    /// <summary>Its upper right corner, seen from the anchor of that corner.</summary>
    public Vector2 OffsetMax
    {
        get => AnchoredPosition + SizeDelta * (Vector2.One - pivot);
        set
        {
            var change = value - OffsetMax;
            anchoredPosition += change * pivot;
            Grow(change);
        }
    }

    /// <summary>As it is laid out. Until somebody sets it, it is as large as what it shows.</summary>
    public Vector2 Size
    {
        get
        {
            Follow();
            return size;
        }
        set
        {
            Follow();
            SizeDelta += value - size;
        }
    }

    public float Width
    {
        get => Size.X;
        set
        {
            Follow();
            ownWidth = sizeDelta.X + value - size.X;
            Set(ref sizeDelta, sizeDelta with { X = ownWidth.Value });
            Refit();
        }
    }

    public float Height
    {
        get => Size.Y;
        set
        {
            Follow();
            ownHeight = sizeDelta.Y + value - size.Y;
            Set(ref sizeDelta, sizeDelta with { Y = ownHeight.Value });
            Refit();
        }
    }

    /// <summary>From 0, unseen, to 1, with all that lies in it.</summary>
    public float Opacity { get; set; } = 1;

    /// <summary>So far from its place it is drawn, to the right and upwards: for hops and shakes that disturb nobody.</summary>
    public Vector2 Shift { get; set; }

    /// <summary>Locked, no control in it can be used.</summary>
    public bool Locked { get; set; }

    /// <summary>Rows, columns and grids leave it where it is.</summary>
    public bool IsFree { get; set; }

    /// <summary>Off, touches go through it and all that lies in it to what is behind.</summary>
    public bool Touchable { get; set; } = true;

    /// <summary>Nothing behind it can be touched through it.</summary>
    public bool Solid { get; set; }

    /// <summary>Shows what lies in it only inside its rectangle.</summary>
    public bool Clips { get; set; }

    /// <summary>How round the corners are to which it clips.</summary>
    public float Rounding { get; set; }

    /// <summary>A picture that fills its rectangle: what lies in it is seen only where that one is drawn.</summary>
    public Picture? Stencil { get; set; }

    /// <summary>Its pivot in the world, under the main camera. Setting it moves the element there.</summary>
    public Vector2 WorldPosition
    {
        get
        {
            Canvas?.FollowCamera();
            Follow();
            return Thing.WorldPosition;
        }
        set
        {
            Canvas?.FollowCamera();
            Follow();
            Thing.WorldPosition = value;
        }
    }

    /// <summary>Its middle, in pixels of the window.</summary>
    public Vector2 ScreenPosition => Canvas is { } canvas ? canvas.ToScreen(this, (Anchor.Middle - pivot) * Size) : default;

    public Canvas? Canvas => Thing.FindAbove<Canvas>();

    /// <summary>A point of the window, in pixels, as it is seen from its pivot, upwards.</summary>
    public Vector2 FromScreen(Vector2 point) => Canvas?.FromScreen(this, point) ?? default;

    /// <summary>Whether it or something above it is locked.</summary>
    public bool IsLocked => Locked || (Above?.IsLocked ?? false);

    internal bool IsSeen => IsActive && Opacity > 0 && (Above?.IsSeen ?? true);

    internal bool IsTouchable => Touchable && (Above?.IsTouchable ?? true);

    /// <summary>In a row or column it takes what the others leave.</summary>
    internal bool FillsX => isPut ? fillsX : anchorMin.X != anchorMax.X;

    internal bool FillsY => isPut ? fillsY : anchorMin.Y != anchorMax.Y;

    /// <summary>Its rectangle around its pivot, as it is drawn: downwards.</summary>
    internal SKRect Box => SKRect.Create(-pivot.X * Size.X, -(1 - pivot.Y) * Size.Y, Size.X, Size.Y);

    /// <summary>All that it draws on around its pivot, shadows included.</summary>
    protected internal virtual SKRect Covers => Box;

    /// <summary>The element in whose rectangle it hangs.</summary>
    protected Element? Above => Thing.Parent?.Find<Element>();

    /// <summary>The elements that lie in it, from back to front, without those that sleep.</summary>
    public IEnumerable<Element> Elements
    {
        get
        {
            foreach (var child in Thing.Children)
            {
                if (child.Active && child.Find<Element>() is { } element) yield return element;
            }
        }
    }

    public void Add(Element element)
    {
        Thing.Add(element.Thing);
        element.Settle();
    }

    /// <summary>Something that is no element, such as a figure. One unit of the world is one canvas unit there.</summary>
    public void Add(Thing thing) => Thing.Add(thing);

    /// <summary>Lays it out with all that lies in it, now and not before the next picture.</summary>
    public void Rebuild()
    {
        Refit();
        var top = this;
        while (top.Above is { } above) top = above;
        Check(top.Thing);
        Arrange(top.Thing);
    }

    IEnumerator IEnumerable.GetEnumerator() => Elements.GetEnumerator();

    /// <summary>How large it is by itself; for text that wraps, at this width.</summary>
    protected virtual Vector2 Measure(float? width) => Vector2.Zero;

    /// <summary>Whether a point of its rectangle, from 0, 0 at the upper left to 1, 1, belongs to what it shows.</summary>
    protected internal virtual bool IsThere(Vector2 point) => true;

    /// <summary>Draws it without what lies in it. The box lies around its pivot, y downwards.</summary>
    protected internal virtual void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
    }

    /// <summary>Places the elements in it. Called when something about them has changed.</summary>
    protected virtual void Place()
    {
    }

    /// <summary>What it shows has another size now, or its parts need other places.</summary>
    protected internal void Refit()
    {
        mustFit = mustPlace = true;
        Above?.Refit();
    }

    /// <summary>As large as it wants to be: what was set, or what it shows when it may be so wide at most.</summary>
    internal Vector2 Wanted(float? limit)
    {
        var (width, height) = (FillsX ? null : ownWidth, FillsY ? null : ownHeight);
        if (width is not null && height is not null) return new Vector2(width.Value, height.Value);
        var own = Measure(width ?? limit);
        return new Vector2(width ?? own.X, height ?? own.Y);
    }

    /// <summary>Puts it into a box of the element above, measured from that one's upper left corner and downwards.</summary>
    internal void PutInto(SKRect box)
    {
        Follow();
        (fillsX, fillsY) = (FillsX, FillsY);
        isPut = true;
        anchorMin = anchorMax = Anchor.TopLeft;
        sizeDelta = new Vector2(box.Width, box.Height);
        anchoredPosition = new Vector2(box.Left + box.Width * pivot.X, -box.Top - box.Height * (1 - pivot.Y));
        Settle();
    }

    /// <summary>Lays out everything below an object.</summary>
    internal static void Arrange(Thing thing)
    {
        if (!thing.Active) return;
        if (thing.Find<Element>() is { } element)
        {
            element.Adapt();
            element.Follow();
            if (element.mustPlace)
            {
                element.mustPlace = false;
                element.Place();
            }
        }
        for (var i = 0; i < thing.Children.Count; i++) Arrange(thing.Children[i]);
    }

    /// <summary>Has it placed anew whenever the window takes another shape, and once before it is first seen.</summary>
    internal void ArrangeFor(Action<ScreenShape> place)
    {
        arrange += place;
        arrangedFor = null;
    }

    /// <summary>Keeps it beside a thing of the world, wherever that goes and wherever the camera looks.</summary>
    internal void PinTo(Thing? thing, Vector2 beside) => pin = thing is null ? null : (thing, beside);

    /// <summary>Looks from the leaves up whether somebody came, went or changed places.</summary>
    internal static void Check(Thing thing)
    {
        if (!thing.Active) return;
        for (var i = 0; i < thing.Children.Count; i++) Check(thing.Children[i]);
        thing.Find<Element>()?.Check();
    }

    private protected virtual void Check()
    {
    }

    private protected void Resize(Vector2 value)
    {
        if (value.X != size.X && ownHeight is null && !isPut) mustFit = true;
        size = value;
        mustPlace = true;
        for (var i = 0; i < Thing.Children.Count; i++) Thing.Children[i].Find<Element>()?.Settle();
        Resized();
    }

    /// <summary>Its size has changed, by itself or with the elements above it.</summary>
    protected virtual void Resized()
    {
    }

    private protected virtual void Settle()
    {
        var above = Above;
        var space = above?.size ?? Vector2.Zero;
        var span = anchorMax - anchorMin;
        placedIn = Thing.Parent;
        placedAt = AnchorPoint(above) + anchoredPosition;
        Thing.Position = placedAt;
        var newSize = space * span + sizeDelta;
        if (newSize != size) Resize(newSize);
    }

    private Vector2 AnchorPoint(Element? above) =>
        above is null ? Vector2.Zero : above.size * (anchorMin + (anchorMax - anchorMin) * pivot - above.pivot);

    /// <summary>Takes in what happened to its object meanwhile: moved, hung elsewhere, or showing something else.</summary>
    private void Follow()
    {
        Above?.Follow();
        if (Thing.Position != placedAt)
        {
            anchoredPosition = Thing.Position - AnchorPoint(Above);
            Settle();
        }
        else if (Thing.Parent != placedIn)
        {
            Settle();
        }
        if (mustFit && !isPut && Thing.IsInScene) Fit();
    }

    /// <summary>Hangs it at one point. What was stretched before is as large as what it shows again.</summary>
    internal void HangAt(Vector2 anchor)
    {
        Follow();
        if (FillsX) ownWidth = null;
        if (FillsY) ownHeight = null;
        mustFit |= FillsX || FillsY;
        isPut = false;
        anchorMin = anchorMax = pivot = anchor;
        Settle();
    }

    /// <summary>Hangs a side that was stretched at one point, where the pivot lies.</summary>
    internal void Unstretch(bool width, bool height)
    {
        var x = width && anchorMin.X != anchorMax.X;
        var y = height && anchorMin.Y != anchorMax.Y;
        if (!x && !y) return;
        Follow();
        var point = anchorMin + (anchorMax - anchorMin) * pivot;
        anchorMin = new Vector2(x ? point.X : anchorMin.X, y ? point.Y : anchorMin.Y);
        anchorMax = new Vector2(x ? point.X : anchorMax.X, y ? point.Y : anchorMax.Y);
        sizeDelta = new Vector2(x ? 0 : sizeDelta.X, y ? 0 : sizeDelta.Y);
        anchoredPosition = new Vector2(x ? 0 : anchoredPosition.X, y ? 0 : anchoredPosition.Y);
        Settle();
    }

    private void Grow(Vector2 change)
    {
        sizeDelta += change;
        if (change.X != 0) ownWidth = sizeDelta.X;
        if (change.Y != 0) ownHeight = sizeDelta.Y;
        Settle();
        Refit();
    }

    private void Adapt()
    {
        if (arrange is not null && Canvas is { } canvas && arrangedFor != canvas.Shape)
        {
            arrangedFor = canvas.Shape;
            arrange(canvas.Shape);
        }
        if (pin is not { } place) return;
        if (place.Thing.IsAlive) WorldPosition = place.Thing.WorldPosition + place.Beside;
        else pin = null;
    }

    private void Fit()
    {
        mustFit = false;
        var fitsWidth = ownWidth is null && anchorMin.X == anchorMax.X;
        var fitsHeight = ownHeight is null && anchorMin.Y == anchorMax.Y;
        if (!fitsWidth && !fitsHeight) return;
        var own = Measure(fitsWidth ? null : size.X);
        sizeDelta = new Vector2(fitsWidth ? own.X : sizeDelta.X, fitsHeight ? own.Y : sizeDelta.Y);
        Settle();
    }

    private void Set(ref Vector2 field, Vector2 value)
    {
        Follow();
        if (field == value) return;
        field = value;
        Settle();
    }
}
