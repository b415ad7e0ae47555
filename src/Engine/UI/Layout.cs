using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Base class of containers that arrange their elements in order, each in its preferred size, and fit their own size to them.
/// </summary>
public abstract class Layout : Element
{
    private readonly List<Element> placed = [];

    protected Layout(float gap, string? name) : base(name) => Gap = gap;

    /// <summary>Space between neighbouring elements.</summary>
    public float Gap { get; set => Set(ref field, value); }

    /// <summary>Space between the edges and the elements.</summary>
    public SKRect Padding { get; set => Set(ref field, value); }

    /// <summary>Alignment of the elements when there is more space than they need.</summary>
    public Vector2 Align { get; set => Set(ref field, value); } = Anchor.Middle;

    /// <summary>Active elements in layout order, without those with <see cref="Element.IsFree"/>.</summary>
    protected IReadOnlyList<Element> Placed => placed;

    protected override void Place() => Place(Size, Padding);

    /// <summary>Sets the bounds of each element, measured from the upper left corner, y downwards.</summary>
    protected abstract void Place(Vector2 size, SKRect padding);

    /// <summary>Detects added, removed and reordered elements before anything is measured.</summary>
    private protected override void Check()
    {
        var count = 0;
        var isSame = true;
        for (var i = 0; i < GameObject.Children.Count; i++)
        {
            if (GameObject.Children[i] is not { Active: true } child || child.Element is not { IsFree: false } element) continue;
            isSame &= count < placed.Count && placed[count] == element;
            count++;
        }
        if (isSame && count == placed.Count) return;
        placed.Clear();
        placed.AddRange(Elements.Where(element => !element.IsFree));
        InvalidateLayout();
    }

    private protected void Set<T>(ref T field, T value)
    {
        if (Equals(field, value)) return;
        field = value;
        InvalidateLayout();
    }
}
