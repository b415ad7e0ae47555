using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A rectangle laid out between two anchors in its parent rectangle, in canvas units, y upwards. Position, size and offsets are views of
/// one state, so they always agree.
/// </summary>
public abstract class AnchoredRectangle : Component
{
    private Vector2 anchorMin = Anchor.Middle;
    private Vector2 anchorMax = Anchor.Middle;
    private Vector2 pivot = Anchor.Middle;
    private Vector2 anchoredPosition;
    private Vector2 sizeDelta;
    private Vector2 size;

    // The parent and position that the layout set last. Differences show that other code has moved the object.
    private GameObject? lastParent;
    private Vector2 lastPosition;
    private Vector2 lastPivot = Anchor.Middle;

    // Explicit size; null means the size of the content.
    private float? ownWidth;
    private float? ownHeight;

    // Whether a row, column or grid controls the position. `fillsX` and `fillsY` then keep whether the element was stretched before.
    private bool isArranged;
    private bool fillsX;
    private bool fillsY;

    private bool isSizeOutdated = true;
    private bool isLayoutOutdated = true;

    protected AnchoredRectangle(string name) => _ = new GameObject(name, this);

    /// <summary>Anchor of the lower left corner, as a fraction of the parent: (0, 0) lower left, (1, 1) upper right.</summary>
    public Vector2 AnchorMin { get => anchorMin; set => SetAnchors(value, anchorMax); }

    /// <summary>
    /// Anchor of the upper right corner. Where it differs from <see cref="AnchorMin"/>, the rectangle stretches with its parent.
    /// </summary>
    public Vector2 AnchorMax { get => anchorMax; set => SetAnchors(anchorMin, value); }

    /// <summary>Centre of rotation and scaling, as a fraction of the size. <see cref="AnchoredPosition"/> places this point.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set
        {
            SyncWithObject();
            pivot = value;
            UpdatePosition();
        }
    }

    /// <summary>Position of the pivot relative to the anchors.</summary>
    public Vector2 AnchoredPosition
    {
        get
        {
            SyncWithObject();
            return anchoredPosition;
        }
        set
        {
            SyncWithObject();
            anchoredPosition = value;
            UpdatePosition();
        }
    }

    /// <summary>Size minus the distance between the anchors.</summary>
    public Vector2 SizeDelta
    {
        get
        {
            SyncWithObject();
            return sizeDelta;
        }
        set => SetSizeDelta(value, isOwnWidth: true, isOwnHeight: true);
    }

    /// <summary>Position of the lower left corner relative to <see cref="AnchorMin"/>.</summary>
    public Vector2 OffsetMin
    {
        get => AnchoredPosition - SizeDelta * pivot;
        set
        {
            var change = value - OffsetMin;
            anchoredPosition += change * (Vector2.One - pivot);
            SetSizeDelta(sizeDelta - change, change.X != 0, change.Y != 0);
        }
    }

    /// <summary>Position of the upper right corner relative to <see cref="AnchorMax"/>.</summary>
    public Vector2 OffsetMax
    {
        get => AnchoredPosition + SizeDelta * (Vector2.One - pivot);
        set
        {
            var change = value - OffsetMax;
            anchoredPosition += change * pivot;
            SetSizeDelta(sizeDelta + change, change.X != 0, change.Y != 0);
        }
    }

    /// <summary>Size after layout. Until it is set, the rectangle fits its content.</summary>
    public Vector2 Size
    {
        get
        {
            SyncWithObject();
            return size;
        }
        set => SetSizeDelta(SizeDelta + value - size, isOwnWidth: true, isOwnHeight: true);
    }

    public float Width { get => Size.X; set => SetSizeDelta(SizeDelta + new Vector2(value - size.X, 0), isOwnWidth: true, isOwnHeight: false); }

    public float Height { get => Size.Y; set => SetSizeDelta(SizeDelta + new Vector2(0, value - size.Y), isOwnWidth: false, isOwnHeight: true); }

    /// <summary>Raised when the size changes, also because a parent was resized.</summary>
    public event Action? SizeChanged;

    /// <summary>Whether a row or column stretches the element to the space that the others leave.</summary>
    internal bool FillsX => isArranged ? fillsX : anchorMin.X != anchorMax.X;

    internal bool FillsY => isArranged ? fillsY : anchorMin.Y != anchorMax.Y;

    /// <summary>Bounds relative to the pivot, y downwards as in drawing code.</summary>
    internal SKRect Box
    {
        get
        {
            SyncWithObject();
            return BoxLaidOut;
        }
    }

    /// <summary><see cref="Box"/> without checking for changes. Only valid directly after a layout pass.</summary>
    internal SKRect BoxLaidOut => SKRect.Create(-pivot.X * size.X, -(1 - pivot.Y) * size.Y, size.X, size.Y);

    private AnchoredRectangle? ParentRectangle => GameObject.Parent?.Element;

    /// <summary>Updates the layout of the whole tree immediately instead of before the next frame.</summary>
    public void LayoutNow()
    {
        InvalidateLayout();
        var top = this;
        while (top.ParentRectangle is { } above) top = above;
        LayOut(top.GameObject);
    }

    /// <summary>Updates the layout below an object where something has changed.</summary>
    internal static void LayOut(GameObject gameObject)
    {
        Check(gameObject);
        Place(gameObject);
    }

    /// <summary>Returns the size that the element needs, at most <paramref name="limit"/> wide if its content can wrap.</summary>
    internal Vector2 PreferredSize(float? limit)
    {
        var (width, height) = (FillsX ? null : ownWidth, FillsY ? null : ownHeight);
        if (width is not null && height is not null) return new Vector2(width.Value, height.Value);
        var own = Measure(width ?? limit);
        return new Vector2(width ?? own.X, height ?? own.Y);
    }

    /// <summary>
    /// Sets the bounds inside the parent, measured from the parent's upper left corner, y downwards. Called by rows, columns and grids.
    /// </summary>
    internal void Arrange(SKRect box)
    {
        SyncWithObject();
        (fillsX, fillsY, isArranged) = (FillsX, FillsY, true);
        anchorMin = anchorMax = Anchor.TopLeft;
        sizeDelta = new Vector2(box.Width, box.Height);
        anchoredPosition = new Vector2(box.Left + box.Width * pivot.X, -box.Top - box.Height * (1 - pivot.Y));
        UpdatePosition();
    }

    /// <summary>Sets both anchors and the pivot to one point. An element that was stretched fits its content again.</summary>
    internal void AnchorAt(Vector2 anchor)
    {
        Unstretch(width: true, height: true);
        isArranged = false;
        anchorMin = anchorMax = pivot = anchor;
        UpdatePosition();
    }

    /// <summary>Stops stretching in the given directions: moves both anchors to the pivot and fits the content again.</summary>
    internal void Unstretch(bool width, bool height)
    {
        SyncWithObject();
        var (x, y) = (width && FillsX, height && FillsY);
        if (!x && !y) return;
        var point = anchorMin + (anchorMax - anchorMin) * pivot;
        if (x) (ownWidth, fillsX, sizeDelta.X, anchoredPosition.X, anchorMin.X, anchorMax.X) = (null, false, 0, 0, point.X, point.X);
        if (y) (ownHeight, fillsY, sizeDelta.Y, anchoredPosition.Y, anchorMin.Y, anchorMax.Y) = (null, false, 0, 0, point.Y, point.Y);
        UpdatePosition();
        InvalidateLayout();
    }

    /// <summary>
    /// Recalculates position and size after the anchors, the pivot or the parent have changed, then updates the children.
    /// </summary>
    internal void UpdatePosition()
    {
        var above = ParentRectangle;
        lastParent = GameObject.Parent;
        lastPosition = AnchorPoint(above) + anchoredPosition;
        GameObject.Position = lastPosition;
        var before = size;
        size = (above?.size ?? Vector2.Zero) * (anchorMax - anchorMin) + sizeDelta;
        if (size == before && pivot == lastPivot) return;
        lastPivot = pivot;
        isLayoutOutdated = true;
        // Wrapped text may need another number of lines at the new width.
        if (size.X != before.X && ownHeight is null && !isArranged) isSizeOutdated = true;
        for (var i = 0; i < GameObject.Children.Count; i++) GameObject.Children[i].Element?.UpdatePosition();
        if (size == before) return;
        Resized();
        SizeChanged.Raise();
    }

    /// <summary>Returns the size of the content; text wraps at <paramref name="width"/>.</summary>
    protected virtual Vector2 Measure(float? width) => Vector2.Zero;

    /// <summary>Arranges the child elements. Called when the layout is out of date.</summary>
    protected virtual void Place()
    {
    }

    /// <summary>Called when the size changes, before <see cref="SizeChanged"/>.</summary>
    protected virtual void Resized()
    {
    }

    /// <summary>Marks the layout of this element and its parents as out of date, because the content has changed.</summary>
    protected internal void InvalidateLayout()
    {
        isSizeOutdated = isLayoutOutdated = true;
        ParentRectangle?.InvalidateLayout();
    }

    /// <summary>Called before measuring, to detect child elements that were added, removed or moved.</summary>
    private protected virtual void Check()
    {
    }

    /// <summary>Called before placing, to react to changes outside of the layout, such as the window's shape or the camera.</summary>
    private protected virtual void Adapt()
    {
    }

    /// <summary>Brings the layout up to date after other code has moved the object, changed its parent or its content.</summary>
    private protected void SyncWithObject()
    {
        ParentRectangle?.SyncWithObject();
        SyncSelf();
    }

    /// <summary>Like <see cref="SyncWithObject"/>, but expects that the parents are up to date.</summary>
    private void SyncSelf()
    {
        if (GameObject.Position != lastPosition)
        {
            anchoredPosition = GameObject.Position - AnchorPoint(ParentRectangle);
            UpdatePosition();
        }
        else if (GameObject.Parent != lastParent)
        {
            UpdatePosition();
        }
        if (isSizeOutdated && !isArranged && GameObject.IsInScene) Fit();
    }

    /// <summary>Detects changes in a subtree before it is measured. Children first, because parents can grow with their content.</summary>
    private static void Check(GameObject gameObject)
    {
        if (!gameObject.Active) return;
        for (var i = 0; i < gameObject.Children.Count; i++) Check(gameObject.Children[i]);
        gameObject.Element?.Check();
    }

    /// <summary>Updates the layout of a subtree. Parents first, because they determine the bounds of their children.</summary>
    private static void Place(GameObject gameObject)
    {
        if (!gameObject.Active) return;
        if (gameObject.Element is { } element)
        {
            element.Adapt();
            element.SyncSelf();
            if (element.isLayoutOutdated)
            {
                element.isLayoutOutdated = false;
                element.Place();
            }
        }
        for (var i = 0; i < gameObject.Children.Count; i++) Place(gameObject.Children[i]);
    }

    private Vector2 AnchorPoint(AnchoredRectangle? above) =>
        above is null ? Vector2.Zero : above.size * (anchorMin + (anchorMax - anchorMin) * pivot - above.pivot);

    private void SetAnchors(Vector2 min, Vector2 max)
    {
        SyncWithObject();
        isArranged = false;
        (anchorMin, anchorMax) = (min, max);
        UpdatePosition();
    }

    private void SetSizeDelta(Vector2 value, bool isOwnWidth, bool isOwnHeight)
    {
        SyncWithObject();
        sizeDelta = value;
        if (isOwnWidth) ownWidth = value.X;
        if (isOwnHeight) ownHeight = value.Y;
        UpdatePosition();
        InvalidateLayout();
    }

    private void Fit()
    {
        isSizeOutdated = false;
        var fitsWidth = ownWidth is null && anchorMin.X == anchorMax.X;
        var fitsHeight = ownHeight is null && anchorMin.Y == anchorMax.Y;
        if (!fitsWidth && !fitsHeight) return;
        var own = Measure(fitsWidth ? null : size.X);
        sizeDelta = new Vector2(fitsWidth ? own.X : sizeDelta.X, fitsHeight ? own.Y : sizeDelta.Y);
        UpdatePosition();
    }
}
