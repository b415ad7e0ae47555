using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A rectangle that hangs between two anchors in the rectangle above it, in canvas units, upwards and to the right. All its
/// measures are views of one state and agree after every change.
/// </summary>
public abstract class AnchoredRectangle : Component
{
    private Vector2 anchorMin = Anchor.Middle;
    private Vector2 anchorMax = Anchor.Middle;
    private Vector2 pivot = Anchor.Middle;
    private Vector2 anchoredPosition;
    private Vector2 sizeDelta;
    private Vector2 size;

    // Where its object was put last, to notice when other code has moved it.
    private GameObject? placedIn;
    private Vector2 placedAt;
    private Vector2 placedPivot = Anchor.Middle;

    // What code has set; without it, it is as large as what it shows.
    private float? ownWidth;
    private float? ownHeight;

    // Whether a row, column or grid has placed it, which then only needs to know in which directions it was stretched.
    private bool isPut;
    private bool fillsX;
    private bool fillsY;

    private bool mustFit = true;
    private bool mustPlace = true;

    protected AnchoredRectangle(string name) => _ = new GameObject(name, this);

    /// <summary>The point of the rectangle above at which its lower left corner hangs.</summary>
    public Vector2 AnchorMin { get => anchorMin; set => Hang(value, anchorMax); }

    /// <summary>The point of the rectangle above at which its upper right corner hangs. Apart from the other it stretches.</summary>
    public Vector2 AnchorMax { get => anchorMax; set => Hang(anchorMin, value); }

    /// <summary>The point in it around which it turns and grows, and which <see cref="AnchoredPosition"/> places.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set
        {
            Follow();
            pivot = value;
            UpdatePosition();
        }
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
            anchoredPosition = value;
            UpdatePosition();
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
        set => Grow(value, isOwnWidth: true, isOwnHeight: true);
    }

    /// <summary>Its lower left corner, seen from the anchor of that corner.</summary>
    public Vector2 OffsetMin
    {
        get => AnchoredPosition - SizeDelta * pivot;
        set
        {
            var change = value - OffsetMin;
            anchoredPosition += change * (Vector2.One - pivot);
            Grow(sizeDelta - change, change.X != 0, change.Y != 0);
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
            Grow(sizeDelta + change, change.X != 0, change.Y != 0);
        }
    }

    /// <summary>As it is laid out. Until it is set, it is as large as what it shows.</summary>
    public Vector2 Size
    {
        get
        {
            Follow();
            return size;
        }
        set => Grow(SizeDelta + value - size, isOwnWidth: true, isOwnHeight: true);
    }

    public float Width { get => Size.X; set => Grow(SizeDelta + new Vector2(value - size.X, 0), isOwnWidth: true, isOwnHeight: false); }

    public float Height { get => Size.Y; set => Grow(SizeDelta + new Vector2(0, value - size.Y), isOwnWidth: false, isOwnHeight: true); }

    /// <summary>It is laid out larger or smaller now, by itself or with the rectangles above it.</summary>
    public event Action? SizeChanged;

    /// <summary>In a row or column it takes what the others leave.</summary>
    internal bool FillsX => isPut ? fillsX : anchorMin.X != anchorMax.X;

    internal bool FillsY => isPut ? fillsY : anchorMin.Y != anchorMax.Y;

    /// <summary>Its rectangle around its pivot, as it is drawn: y downwards.</summary>
    internal SKRect Box
    {
        get
        {
            Follow();
            return BoxLaidOut;
        }
    }

    /// <summary>
    /// Its <see cref="Box"/> for callers who come right after all has been laid out, so that nothing needs to be looked at again.
    /// </summary>
    internal SKRect BoxLaidOut => SKRect.Create(-pivot.X * size.X, -(1 - pivot.Y) * size.Y, size.X, size.Y);

    /// <summary>The rectangle in which it hangs.</summary>
    private AnchoredRectangle? Above => GameObject.Parent?.Element;

    /// <summary>Lays it out with all that lies in it, now and not before the next picture.</summary>
    public void LayoutNow()
    {
        InvalidateLayout();
        var top = this;
        while (top.Above is { } above) top = above;
        LayOut(top.GameObject);
    }

    /// <summary>Lays out all that hangs below an object, as far as something has changed.</summary>
    internal static void LayOut(GameObject gameObject)
    {
        Check(gameObject);
        Place(gameObject);
    }

    /// <summary>How large it wants to be when it may be so wide at most.</summary>
    internal Vector2 PreferredSize(float? limit)
    {
        var (width, height) = (FillsX ? null : ownWidth, FillsY ? null : ownHeight);
        if (width is not null && height is not null) return new Vector2(width.Value, height.Value);
        var own = Measure(width ?? limit);
        return new Vector2(width ?? own.X, height ?? own.Y);
    }

    /// <summary>Puts it into a box of the rectangle above, measured from that one's upper left corner and downwards.</summary>
    internal void Arrange(SKRect box)
    {
        Follow();
        (fillsX, fillsY, isPut) = (FillsX, FillsY, true);
        anchorMin = anchorMax = Anchor.TopLeft;
        sizeDelta = new Vector2(box.Width, box.Height);
        anchoredPosition = new Vector2(box.Left + box.Width * pivot.X, -box.Top - box.Height * (1 - pivot.Y));
        UpdatePosition();
    }

    /// <summary>Hangs it with its pivot at one point. What was stretched before is as large as what it shows again.</summary>
    internal void HangAt(Vector2 anchor)
    {
        Unstretch(width: true, height: true);
        isPut = false;
        anchorMin = anchorMax = pivot = anchor;
        UpdatePosition();
    }

    /// <summary>Hangs sides that were stretched at the point where the pivot lies.</summary>
    internal void Unstretch(bool width, bool height)
    {
        Follow();
        var (x, y) = (width && FillsX, height && FillsY);
        if (!x && !y) return;
        var point = anchorMin + (anchorMax - anchorMin) * pivot;
        if (x) (ownWidth, fillsX, sizeDelta.X, anchoredPosition.X, anchorMin.X, anchorMax.X) = (null, false, 0, 0, point.X, point.X);
        if (y) (ownHeight, fillsY, sizeDelta.Y, anchoredPosition.Y, anchorMin.Y, anchorMax.Y) = (null, false, 0, 0, point.Y, point.Y);
        UpdatePosition();
        InvalidateLayout();
    }

    /// <summary>Finds its place again after something around it has changed.</summary>
    internal void UpdatePosition()
    {
        var above = Above;
        placedIn = GameObject.Parent;
        placedAt = AnchorPoint(above) + anchoredPosition;
        GameObject.Position = placedAt;
        var before = size;
        size = (above?.size ?? Vector2.Zero) * (anchorMax - anchorMin) + sizeDelta;
        if (size == before && pivot == placedPivot) return;
        placedPivot = pivot;
        mustPlace = true;
        // Text that got another width may need more lines.
        if (size.X != before.X && ownHeight is null && !isPut) mustFit = true;
        for (var i = 0; i < GameObject.Children.Count; i++) GameObject.Children[i].Element?.UpdatePosition();
        if (size == before) return;
        Resized();
        SizeChanged.Raise();
    }

    /// <summary>How large it is by itself; for text that wraps, at this width at most.</summary>
    protected virtual Vector2 Measure(float? width) => Vector2.Zero;

    /// <summary>Places the elements in it. Called when something about them has changed.</summary>
    protected virtual void Place()
    {
    }

    /// <summary>Its size has changed, by itself or with the rectangles above it.</summary>
    protected virtual void Resized()
    {
    }

    /// <summary>What it shows has another size now, or its parts need other places.</summary>
    protected internal void InvalidateLayout()
    {
        mustFit = mustPlace = true;
        Above?.InvalidateLayout();
    }

    /// <summary>Called before anything is measured, to notice which elements are new, gone, or elsewhere.</summary>
    private protected virtual void Check()
    {
    }

    /// <summary>Called before it is placed, to notice that the world around it has changed.</summary>
    private protected virtual void Adapt()
    {
    }

    /// <summary>Takes in what happened to its object meanwhile: moved, hung elsewhere, or showing something else.</summary>
    private protected void Follow()
    {
        Above?.Follow();
        FollowAlone();
    }

    /// <summary>Like <see cref="Follow"/>, when the rectangles above it have done so just before.</summary>
    private void FollowAlone()
    {
        if (GameObject.Position != placedAt)
        {
            anchoredPosition = GameObject.Position - AnchorPoint(Above);
            UpdatePosition();
        }
        else if (GameObject.Parent != placedIn)
        {
            UpdatePosition();
        }
        if (mustFit && !isPut && GameObject.IsInScene) Fit();
    }

    /// <summary>From the leaves up, since those above grow with what lies in them.</summary>
    private static void Check(GameObject gameObject)
    {
        if (!gameObject.Active) return;
        for (var i = 0; i < gameObject.Children.Count; i++) Check(gameObject.Children[i]);
        gameObject.Element?.Check();
    }

    /// <summary>From the top down, since those above decide about what lies in them.</summary>
    private static void Place(GameObject gameObject)
    {
        if (!gameObject.Active) return;
        if (gameObject.Element is { } element)
        {
            element.Adapt();
            element.FollowAlone();
            if (element.mustPlace)
            {
                element.mustPlace = false;
                element.Place();
            }
        }
        for (var i = 0; i < gameObject.Children.Count; i++) Place(gameObject.Children[i]);
    }

    private Vector2 AnchorPoint(AnchoredRectangle? above) =>
        above is null ? Vector2.Zero : above.size * (anchorMin + (anchorMax - anchorMin) * pivot - above.pivot);

    private void Hang(Vector2 min, Vector2 max)
    {
        Follow();
        isPut = false;
        (anchorMin, anchorMax) = (min, max);
        UpdatePosition();
    }

    private void Grow(Vector2 value, bool isOwnWidth, bool isOwnHeight)
    {
        Follow();
        sizeDelta = value;
        if (isOwnWidth) ownWidth = value.X;
        if (isOwnHeight) ownHeight = value.Y;
        UpdatePosition();
        InvalidateLayout();
    }

    private void Fit()
    {
        mustFit = false;
        var fitsWidth = ownWidth is null && anchorMin.X == anchorMax.X;
        var fitsHeight = ownHeight is null && anchorMin.Y == anchorMax.Y;
        if (!fitsWidth && !fitsHeight) return;
        var own = Measure(fitsWidth ? null : size.X);
        sizeDelta = new Vector2(fitsWidth ? own.X : sizeDelta.X, fitsHeight ? own.Y : sizeDelta.Y);
        UpdatePosition();
    }
}
