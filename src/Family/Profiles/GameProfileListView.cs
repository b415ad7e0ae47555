using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>
/// The profiles as flowers on a lawn: side by side, or in two rows in a portrait window. A tap on a face opens its petals and selects
/// that profile. If there are too many, the lawn scrolls.
/// </summary>
/// <param name="chosen">Called with the id of the selected profile.</param>
/// <param name="added">Called by the empty flower, which adds a profile; null to hide that flower.</param>
public sealed class GameProfileListView(Action<string> chosen, Action? added = null) : Group("Children")
{
    private const int FewChildren = 3;

    /// <summary>Scale of the last player's flower, and of the empty one that adds a profile.</summary>
    private const float LastPlayerScale = 1.07f;
    private const float AddButtonScale = 0.62f;

    /// <summary>Largest distance between two flowers, and the smallest one as a multiple of the ring width.</summary>
    private const float MaxSpacing = 300;
    private const float MinSpacing = 1.26f;

    private const float SidePadding = 40;

    /// <summary>Height of the flowers in the front row of two, and largest height of those in a single row.</summary>
    private const float FrontHeight = 335;
    private const float MaxHeight = 560;

    /// <summary>Number of flowers that have room for stems in a portrait window. More of them are heads in a scrolling grid.</summary>
    private const int MaxWithStems = 4;

    /// <summary>Distance of the back row's feet from the lower edge of a portrait window: just inside the lawn.</summary>
    private const float BackRow = 430;

    /// <summary>Distance between two flowers of a row in a portrait window, and between the heads of its two rows.</summary>
    private const float RowSpacing = 280;
    private const float HeadSpacing = 250;

    /// <summary>Visible part of the next flower if not all of them fit.</summary>
    private const float NextFlowerPeek = 30;

    /// <summary>Height that other elements cover at the top of the lawn, in a portrait window.</summary>
    public float RoomAbove { get; init; }

    /// <summary>Height that other elements cover at the bottom of the lawn, in a portrait window.</summary>
    public float RoomBelow { get; init; }

    private readonly List<(string Id, ChildFlower Flower)> flowers = [];
    private IReadOnlyList<ProfileListItem> children = [];
    private string? last;
    private bool isFull;
    private (ScreenShape Shape, Vector2 Size)? built;

    /// <summary>Replaces the profiles that are shown.</summary>
    /// <param name="children">The profiles from left to right.</param>
    /// <param name="last">Id of the last player.</param>
    /// <param name="isFull">Whether there is no room for another profile.</param>
    public void Show(IReadOnlyList<ProfileListItem> children, string? last, bool isFull = false)
    {
        // Don't rebuild an unchanged list, because a finger may be on one of its buttons.
        if (this.children.SequenceEqual(children) && (this.last, this.isFull) == (last, isFull)) return;
        (this.children, this.last, this.isFull) = (children, last, isFull);
        built = null;
    }

    protected override void LateUpdate()
    {
        // Don't rebuild while the selected flower opens.
        if (!Touchable || Canvas is not { } canvas || built == (canvas.Shape, Size) || Width <= 0) return;
        built = (canvas.Shape, Size);
        Build(canvas.Shape);
    }

    private void Build(ScreenShape shape)
    {
        GameObject.ClearChildren();
        flowers.Clear();
        var isUpright = shape == ScreenShape.Portrait;
        var availableHeight = isUpright ? Height - RoomAbove - RoomBelow : Height;
        var count = children.Count + (added is null || isFull ? 0 : 1);
        var ring = children.Count > FewChildren ? 132f : shape == ScreenShape.Standard ? 148 : 172;
        var availableWidth = Width - 2 * SidePadding;
        var spacing = isUpright ? availableWidth / 2 : Math.Min(MaxSpacing, availableWidth / count);
        if (!isUpright && spacing < ring * MinSpacing)
        {
            var fullFlowers = MathF.Floor((availableWidth - NextFlowerPeek) / (ring * MinSpacing));
            spacing = (availableWidth - NextFlowerPeek + ring / 2) / (fullFlowers + 0.5f);
        }
        // With more than two rows the flowers have no stems, because they would overlap.
        var hasStem = !isUpright || count <= MaxWithStems;
        var isInRows = isUpright && hasStem;
        var height = hasStem ? Math.Min(availableHeight - 30, MaxHeight) : ring * 1.7f;
        var lawn = new Grid(isUpright ? 2 : count, 0) { CentresRest = true }.Padded(SidePadding, 10);
        lawn.Padding = isUpright ? lawn.Padding with { Top = RoomAbove + 10, Bottom = RoomBelow + 10 } : lawn.Padding with { Top = availableHeight - 10 - height };
        foreach (var item in children)
        {
            var (id, face, name) = item;
            var isLast = id == last;
            var width = ring * (isLast ? LastPlayerScale : 1);
            var head = new AvatarButton(face, () => _ = Run(() => Choose(id)), width, $"child {id}") { Caption = name, IsHappy = isLast, MaxNameWidth = (isInRows ? RowSpacing : spacing) - 24, Locked = item.IsPending };
            AddFlower(id, high => new ChildFlower(head, width, high, isLast, hasStem));
        }
        if (added is not null && !isFull)
        {
            var width = ring * AddButtonScale;
            AddFlower("", high => new ChildFlower(new Button("interface/children#new-child", clicked: added, name: "new child").Sized(width, width * 1.04f), width, hasStem ? high * 0.74f : high, hasStem: hasStem));
        }
        if (isInRows) return;
        var area = new ScrollArea(lawn, sideways: !isUpright, bar: false);
        Add(area);
        var lastIndex = flowers.FindIndex(one => one.Id == last);
        if (lastIndex >= 0) _ = Run(() => ScrollTo(area, isUpright ? (lastIndex / 2 + 0.5f) * height - availableHeight / 2 : SidePadding + (lastIndex + 0.5f) * spacing - Width / 2));

        void AddFlower(string id, Func<float, ChildFlower> make)
        {
            var (x, foot, high) = isInRows ? FindPlace(flowers.Count, count) : (0, 0, height);
            var flower = make(high);
            flowers.Add((id, flower));
            if (isInRows) Add(flower.At(Anchor.Bottom, x, foot));
            else lawn.Add(new Group("Place").Sized(spacing, height).Holding(flower.At(Anchor.Bottom)));
        }
    }

    /// <summary>
    /// Returns where a flower stands in a portrait window, and its height. All of them stand on the lawn. In two rows, the stems behind are
    /// between the heads in front.
    /// </summary>
    private (float X, float Foot, float Height) FindPlace(int index, int count)
    {
        float[] across = count switch
        {
            1 => [0],
            2 => [-160, 160],
            3 => [-160, 160, 0],
            _ => [-0.75f * RowSpacing, 0.25f * RowSpacing, -0.25f * RowSpacing, 0.75f * RowSpacing],
        };
        var front = RoomBelow + 10;
        return count <= 2 ? (across[index], front, MaxHeight)
            : index >= 2 ? (across[index], front, FrontHeight)
            : (across[index], BackRow, front + FrontHeight + HeadSpacing - BackRow);
    }

    /// <summary>Scrolls to the last player, who should be visible at once.</summary>
    private static async Task ScrollTo(ScrollArea area, float offset)
    {
        await EndOfFrame();
        area.Offset = Math.Max(0, offset);
    }

    /// <summary>Selects a profile without a second question: its face laughs, and the others fade.</summary>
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
