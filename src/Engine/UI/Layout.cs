using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Places the elements in it one after the other, each as large as it wants to be, and is as large as all of them.</summary>
public abstract class Layout : Element
{
    private readonly List<Element> placed = [];

    protected Layout(float gap, string? name) : base(name) => Gap = gap;

    /// <summary>The space between two neighbours.</summary>
    public float Gap { get; set => Set(ref field, value); }

    /// <summary>The space at its edges.</summary>
    public SKRect Padding { get; set => Set(ref field, value); }

    /// <summary>Where in it they lie when there is more room than they need.</summary>
    public Vector2 Align { get; set => Set(ref field, value); } = Anchor.Middle;

    /// <summary>Those that take part, in order.</summary>
    protected IReadOnlyList<Element> Placed => placed;

    protected override void Place() => Place(Size, Padding);

    /// <summary>Gives each element its box, measured from the upper left corner and downwards.</summary>
    protected abstract void Place(Vector2 size, SKRect padding);

    /// <summary>Who came, went or changed places is noticed here, before anything is measured.</summary>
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
