using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>A strip that drifts by itself and never ends. A finger pushes it, and holds it.</summary>
public sealed class InfiniteScroll : Element
{
    /// <summary>In canvas units a second, to the left.</summary>
    private const float AutoScrollSpeed = 30;

    /// <summary>The part of a push that is left after a second.</summary>
    private const float Glide = 0.08f;

    private readonly float step;
    private readonly Func<int, Element> make;
    private readonly int count;
    private readonly List<Element> items = [];
    private float position;
    private float velocity;
    private float pushed;
    private bool isHeld;

    /// <param name="count">How many different items there are.</param>
    /// <param name="step">From the beginning of one to that of the next.</param>
    /// <param name="make">Makes one of them.</param>
    /// <param name="name">By which code and tests find it.</param>
    public InfiniteScroll(int count, float step, Func<int, Element> make, string? name = null) : base(name)
    {
        (this.count, this.step, this.make) = (count, step, make);
        var touches = new TouchArea();
        touches.Pressed += _ => isHeld = true;
        touches.Released += _ => isHeld = false;
        touches.Dragged += touch => pushed -= touch.Delta.X / Canvas!.PixelsPerUnit;
        this.With(touches);
    }

    /// <summary>How far it has moved, from 0 to the length of all different items.</summary>
    public float Position => position;

    private float Length => count * step;

    protected override void Update()
    {
        var time = GameObject.DeltaTime;
        if (time <= 0) return;
        if (isHeld)
        {
            velocity = 0.4f * velocity + 0.6f * pushed / time;
            position += pushed;
        }
        else
        {
            velocity *= MathF.Pow(Glide, time);
            position += (AutoScrollSpeed + velocity) * time;
        }
        pushed = 0;
        position = (position % Length + Length) % Length;
        ShowItems();
    }

    /// <summary>Whole rounds, and so many that the window is full wherever the strip is.</summary>
    private void ShowItems()
    {
        var needed = (int)MathF.Ceiling(Width / step) + 1;
        while (items.Count < needed || items.Count % count > 0)
        {
            var item = make(items.Count % count);
            items.Add(item);
            Add(item.At(Anchor.Left));
        }
        var round = items.Count * step;
        for (var i = 0; i < items.Count; i++)
        {
            var place = (i * step - position + round) % round;
            items[i].AnchoredPosition = new Vector2(place > round - step ? place - round : place, 0);
        }
    }
}
