using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>
/// The children on their lawn, side by side, or two and two in a window that is higher than wide. A touch on a face lets its petals open, and
/// that child plays. Where there are too many, the lawn is scrolled.
/// </summary>
/// <param name="chosen">Gets the id of the child that was touched.</param>
/// <param name="added">What a touch on the empty flower does; without it, there is none.</param>
public sealed class GameProfileListView(Action<string> chosen, Action? added = null) : Group("Children")
{
    private const int FewChildren = 3;

    /// <summary>How much larger the one in bloom is, and how much smaller the one that has yet to come.</summary>
    private const float InBloom = 1.07f;
    private const float ToCome = 0.62f;

    /// <summary>From one flower to the next, at most and as a share of its ring at least.</summary>
    private const float Widest = 300;
    private const float Closest = 1.26f;

    private const float Side = 40;

    /// <summary>Two lines of higher ones would begin in the sky.</summary>
    private const float HighestOfTwo = 335;
    private const float Highest = 560;

    /// <summary>So much is seen of the next one that does not fit.</summary>
    private const float Peep = 30;

    /// <summary>What lies before the lawn at its ends, in a window that is higher than wide.</summary>
    public float RoomAbove { get; init; }

    /// <inheritdoc cref="RoomAbove"/>
    public float RoomBelow { get; init; }

    private readonly List<(string Id, ChildFlower Flower)> flowers = [];
    private IReadOnlyList<ProfileListItem> children = [];
    private string? last;
    private bool isFull;
    private (ScreenShape Shape, Vector2 Size)? built;

    /// <summary>Shows these in place of those that are there.</summary>
    /// <param name="children">From left to right.</param>
    /// <param name="last">The id of the one who played last.</param>
    /// <param name="isFull">Whether there is no room for another child.</param>
    public void Show(IReadOnlyList<ProfileListItem> children, string? last, bool isFull = false)
    {
        // A finger may lie on one of them just now.
        if (this.children.SequenceEqual(children) && (this.last, this.isFull) == (last, isFull)) return;
        (this.children, this.last, this.isFull) = (children, last, isFull);
        built = null;
    }

    protected override void LateUpdate()
    {
        // The chosen flower is not pulled up while it blooms.
        if (!Touchable || Canvas is not { } canvas || built == (canvas.Shape, Size) || Width <= 0) return;
        built = (canvas.Shape, Size);
        Build(canvas.Shape);
    }

    private void Build(ScreenShape shape)
    {
        GameObject.ClearChildren();
        flowers.Clear();
        var isUpright = shape == ScreenShape.Portrait;
        var free = isUpright ? Height - RoomAbove - RoomBelow : Height;
        var count = children.Count + (added is null ? 0 : 1);
        var ring = children.Count > FewChildren ? 132f : shape == ScreenShape.Standard ? 148 : 172;
        var room = Width - 2 * Side;
        var apart = isUpright ? room / 2 : Math.Min(Widest, room / count);
        if (!isUpright && apart < ring * Closest)
        {
            var whole = MathF.Floor((room - Peep) / (ring * Closest));
            apart = (room - Peep + ring / 2) / (whole + 0.5f);
        }
        // More than two lines of them would stand on each other.
        var stands = !isUpright || count <= 4;
        var high = !stands ? ring * 1.7f : isUpright ? count <= 2 ? Highest : Math.Min(free / 2 - 30, HighestOfTwo) : Math.Min(free - 30, Highest);
        var lawn = new Grid(isUpright ? 2 : count, 0) { CentresRest = true }.Padded(Side, 10);
        if (!isUpright) lawn.Padding = lawn.Padding with { Top = free - 10 - high };
        else lawn.Padding = lawn.Padding with { Top = RoomAbove + (stands ? free - 10 - (count + 1) / 2 * high : 10), Bottom = RoomBelow + 10 };
        foreach (var item in children)
        {
            var (id, face, name) = item;
            var isLast = id == last;
            var wide = ring * (isLast ? InBloom : 1);
            var head = new AvatarButton(face, () => _ = Run(() => Choose(id)), wide, $"child {id}") { Caption = name, IsHappy = isLast, RoomForName = apart - 24, Locked = item.IsExpected };
            Plant(id, new ChildFlower(head, wide, high, isLast, stands));
        }
        if (added is not null && !isFull)
        {
            var wide = ring * ToCome;
            Plant("", new ChildFlower(new Button("interface/children#new-child", clicked: added, name: "new child").Sized(wide, wide * 1.04f), wide, stands ? high * 0.74f : high, stands: stands));
        }
        var area = new ScrollArea(lawn, sideways: !isUpright, bar: false);
        Add(area);
        var place = flowers.FindIndex(one => one.Id == last);
        if (place >= 0) _ = Run(() => Find(area, isUpright ? (place / 2 + 0.5f) * high - free / 2 : Side + (place + 0.5f) * apart - Width / 2));

        void Plant(string id, ChildFlower flower)
        {
            flowers.Add((id, flower));
            lawn.Add(new Group("Place").Sized(apart, high).Holding(flower.At(Anchor.Bottom)));
        }
    }

    /// <summary>Who played last is seen at once, however many there are.</summary>
    private static async Task Find(ScrollArea area, float offset)
    {
        await EndOfFrame();
        area.Offset = Math.Max(0, offset);
    }

    /// <summary>No second question: it laughs, and the others step back.</summary>
    private async Task Choose(string id)
    {
        Touchable = false;
        foreach (var (other, flower) in flowers)
        {
            if (other != id) _ = flower.FadeTo(0.45f);
            else
            {
                if (flower.GameObject.AllBelow<AvatarButton>().FirstOrDefault() is { } button) button.IsHappy = true;
                await flower.Bloom();
            }
        }
        chosen(id);
        Touchable = true;
    }
}
