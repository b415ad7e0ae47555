using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>
/// The profiles as flowers on a lawn: side by side, or in two columns in a portrait window. A tap on a face opens its petals and selects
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

    /// <summary>Largest height of the flowers in two rows, where higher ones would reach into the sky, and in one row.</summary>
    private const float MaxHeightInTwoRows = 335;
    private const float MaxHeight = 560;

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
        var count = children.Count + (added is null ? 0 : 1);
        var ring = children.Count > FewChildren ? 132f : shape == ScreenShape.Standard ? 148 : 172;
        var availableWidth = Width - 2 * SidePadding;
        var spacing = isUpright ? availableWidth / 2 : Math.Min(MaxSpacing, availableWidth / count);
        if (!isUpright && spacing < ring * MinSpacing)
        {
            var fullFlowers = MathF.Floor((availableWidth - NextFlowerPeek) / (ring * MinSpacing));
            spacing = (availableWidth - NextFlowerPeek + ring / 2) / (fullFlowers + 0.5f);
        }
        // With more than two rows the flowers have no stems, because they would overlap.
        var hasStem = !isUpright || count <= 4;
        var height = !hasStem ? ring * 1.7f : isUpright ? count <= 2 ? MaxHeight : Math.Min(availableHeight / 2 - 30, MaxHeightInTwoRows) : Math.Min(availableHeight - 30, MaxHeight);
        var lawn = new Grid(isUpright ? 2 : count, 0) { CentresRest = true }.Padded(SidePadding, 10);
        if (!isUpright) lawn.Padding = lawn.Padding with { Top = availableHeight - 10 - height };
        else lawn.Padding = lawn.Padding with { Top = RoomAbove + (hasStem ? availableHeight - 10 - (count + 1) / 2 * height : 10), Bottom = RoomBelow + 10 };
        foreach (var item in children)
        {
            var (id, face, name) = item;
            var isLast = id == last;
            var width = ring * (isLast ? LastPlayerScale : 1);
            var head = new AvatarButton(face, () => _ = Run(() => Choose(id)), width, $"child {id}") { Caption = name, IsHappy = isLast, RoomForName = spacing - 24, Locked = item.IsExpected };
            AddFlower(id, new ChildFlower(head, width, height, isLast, hasStem));
        }
        if (added is not null && !isFull)
        {
            var width = ring * AddButtonScale;
            AddFlower("", new ChildFlower(new Button("interface/children#new-child", clicked: added, name: "new child").Sized(width, width * 1.04f), width, hasStem ? height * 0.74f : height, hasStem: hasStem));
        }
        var area = new ScrollArea(lawn, sideways: !isUpright, bar: false);
        Add(area);
        var lastIndex = flowers.FindIndex(one => one.Id == last);
        if (lastIndex >= 0) _ = Run(() => ScrollTo(area, isUpright ? (lastIndex / 2 + 0.5f) * height - availableHeight / 2 : SidePadding + (lastIndex + 0.5f) * spacing - Width / 2));

        void AddFlower(string id, ChildFlower flower)
        {
            flowers.Add((id, flower));
            lawn.Add(new Group("Place").Sized(spacing, height).Holding(flower.At(Anchor.Bottom)));
        }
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
