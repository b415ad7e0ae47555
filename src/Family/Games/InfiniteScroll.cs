using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>Endless strip that scrolls by itself. A drag moves it, and a touch holds it.</summary>
public sealed class InfiniteScroll : Element
{
    /// <summary>Share of a drag's velocity that is left after a second.</summary>
    private const float Glide = 0.08f;

    private readonly float step;
    private readonly Func<int, Element> make;
    private readonly int count;
    private readonly List<Element> items = [];

    /// <summary>Scroll position, from 0 to the length of all different items.</summary>
    private float position;
    private float velocity;
    private float pushed;
    private bool isHeld;

    /// <param name="count">Number of different items.</param>
    /// <param name="step">Distance from the start of one item to the next, in canvas units.</param>
    /// <param name="make">Creates the item with an index.</param>
    public InfiniteScroll(int count, float step, Func<int, Element> make) : base("Strip")
    {
        (this.count, this.step, this.make) = (count, step, make);
        var touches = new TouchArea();
        touches.Pressed += _ => isHeld = true;
        touches.Released += _ => isHeld = false;
        touches.Dragged += touch => pushed -= touch.Delta.X / Canvas!.PixelsPerUnit;
        this.With(touches);
    }

    /// <summary>Speed at which the content scrolls to the left by itself, in canvas units per second.</summary>
    public float AutoScrollSpeed { get; init; } = 30;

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

    /// <summary>Creates and positions the items: complete sets of them, enough to fill the strip at every scroll position.</summary>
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
