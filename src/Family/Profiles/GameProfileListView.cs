using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>
/// The profiles as flowers on a lawn: side by side, or in staggered rows in a portrait window. A tap on a face opens its petals and
/// selects that profile. If there are too many, the lawn scrolls sideways.
/// </summary>
/// <param name="chosen">Called with the id of the selected profile.</param>
/// <param name="added">Called by the empty flower, which adds a profile; null to hide that flower.</param>
public sealed class GameProfileListView(Action<string> chosen, Action? added = null) : Group("Children")
{
    private const int FewChildren = 3;

    /// <summary>Scale of the last player's flower.</summary>
    private const float LastPlayerScale = 1.07f;

    /// <summary>Scale of the empty flower that adds a profile.</summary>
    private const float AddButtonScale = 0.62f;

    /// <summary>Largest distance between two flowers, except in a portrait window.</summary>
    private const float MaxSpacing = 300;

    /// <summary>
    /// Smallest distance between two flowers, except in a portrait window, as a multiple of the ring width. It has room for the longest
    /// default name.
    /// </summary>
    private const float MinSpacing = 1.4f;

    private const float SidePadding = 40;

    /// <summary>Largest height of the flowers in a single row.</summary>
    private const float MaxHeight = 560;

    /// <summary>Height of the flowers in the front row, if a portrait window has several rows.</summary>
    private const float FrontHeight = 335;

    /// <summary>Distance of the back row's feet from the lower edge of a portrait window: just inside the lawn.</summary>
    private const float BackRow = 430;

    /// <summary>Largest number of rows. With more flowers, the rows become longer than the window is wide.</summary>
    private const int MaxRows = 4;

    /// <summary>Visible part of the next flower if not all of them fit.</summary>
    private const float NextFlowerPeek = 30;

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
        // Rebuild only if faces move, because a rebuilt list ignores taps for a moment. A new last player has just been selected here, and the
        // faces must not appear again before the game starts.
        if (!this.children.Select(one => one.Id).SequenceEqual(children.Select(one => one.Id)) || this.isFull != isFull) built = null;
        (this.children, this.last, this.isFull) = (children, last, isFull);
        foreach (var (id, flower) in flowers)
        {
            if (children.FirstOrDefault(one => one.Id == id) is { } child) flower.Refresh(child);
        }
    }

    protected override void LateUpdate()
    {
        // Don't rebuild while the selected flower opens, or while a finger is on a face: its tap would do nothing.
        if (!Touchable || Canvas is not { } canvas || built == (canvas.Shape, Size) || Width <= 0 || flowers.Any(one => one.Flower.IsHeld)) return;
        built = (canvas.Shape, Size);
        Build(canvas.Shape);
    }

    private void Build(ScreenShape shape)
    {
        var hasMoved = flowers.Count > 0;
        GameObject.ClearChildren();
        flowers.Clear();
        var isUpright = shape == ScreenShape.Portrait;
        var count = children.Count + (added is null || isFull ? 0 : 1);
        var rows = isUpright ? FindRows(count) : [count];
        var ring = children.Count > FewChildren ? 132f : shape == ScreenShape.Standard ? 148 : 172;
        var availableWidth = Width - 2 * SidePadding;
        var spacing = isUpright ? count > 4 ? availableWidth / 3 : count == 4 ? 280 : 320 : Math.Min(MaxSpacing, availableWidth / count);
        if (!isUpright && spacing < ring * MinSpacing)
        {
            var fullFlowers = MathF.Floor((availableWidth - NextFlowerPeek) / (ring * MinSpacing));
            spacing = (availableWidth - NextFlowerPeek + ring / 2) / (fullFlowers + 0.5f);
        }
        var lawn = new Group("Lawn").Sized(Math.Max(Width, rows[0] * spacing + 2 * SidePadding), Height);
        foreach (var child in children)
        {
            var (id, face, name) = child;
            var isLast = id == last;
            var width = ring * (isLast ? LastPlayerScale : 1);
            var head = new AvatarButton(face, () => _ = Run(() => Choose(id)), width, $"child {id}")
            {
                Caption = name,
                IsHappy = isLast,
                Spacing = spacing,
            };
            AddFlower(id, height => new ChildFlower(head, width, height, isLast) { Crowns = child.Crowns });
        }
        if (added is not null && !isFull)
        {
            var width = ring * AddButtonScale;
            AddFlower("", height => new ChildFlower(new Button("interface/children#new-child", clicked: added, name: "new child").Sized(width, width * 1.04f),
                width, height * 0.74f));
        }
        var area = new ScrollArea(lawn, sideways: true);
        if (hasMoved) area.With(new TouchDelay());
        Add(area);
        var lastIndex = flowers.FindIndex(one => one.Id == last);
        if (lastIndex >= 0) _ = Run(() => ScrollTo(area, FindPlace(lastIndex, rows, spacing).X + (lawn.Width - Width) / 2));

        void AddFlower(string id, Func<float, ChildFlower> make)
        {
            var (x, foot, height) = FindPlace(flowers.Count, rows, spacing);
            var flower = make(height);
            flowers.Add((id, flower));
            lawn.Add(flower.At(Anchor.Bottom, x, foot));
        }
    }

    /// <summary>
    /// Returns the number of flowers in each row of a portrait window, from back to front. Long and short rows alternate, so that the stems behind
    /// are between the heads in front; only the front row gets what is left.
    /// </summary>
    private static int[] FindRows(int count)
    {
        if (count <= 4) return count <= 2 ? [count] : [2, count - 2];
        var longest = Math.Max(3, (count + MaxRows + 1) / MaxRows);
        var rows = new List<int>();
        for (var left = count; left > 0; left -= rows[^1]) rows.Add(Math.Min(left, longest - rows.Count % 2));
        return [.. rows];
    }

    /// <summary>Returns where a flower stands, from the middle of the lower edge, and its height. All of them stand on the lawn.</summary>
    private (float X, float Foot, float Height) FindPlace(int index, int[] rows, float spacing)
    {
        var row = 0;
        for (; index >= rows[row]; row++) index -= rows[row];
        var x = (index - (rows[row] - 1) / 2f) * spacing;
        var front = Canvas!.Shape == ScreenShape.Portrait ? RoomBelow + 10 : 10;
        if (rows.Length == 1) return (x, front, Math.Min(Height - 30, MaxHeight));
        // Stems behind should be between the heads in front. Alternating rows ensure that, but the last one may have the wrong length.
        if (rows is [2, 2]) x += (row - 0.5f) * spacing / 2;
        else if (row == rows.Length - 1 && (rows[row] - rows[row - 1]) % 2 == 0) x -= spacing / 2;
        var foot = float.Lerp(BackRow, front, row / (rows.Length - 1f));
        var betweenHeads = rows.Length switch { 2 => 250, 3 => 215, _ => 188 };
        return (x, foot, front + FrontHeight + (rows.Length - 1 - row) * betweenHeads - foot);
    }

    /// <summary>Scrolls to the child who played last, so that it is visible at once.</summary>
    private static async Task ScrollTo(ScrollArea area, float offset)
    {
        await EndOfFrame();
        area.Offset = Math.Max(0, offset);
    }

    /// <summary>Selects a profile without a second question: its face laughs, and the others fade.</summary>
    private async Task Choose(string id)
    {
        Touchable = false;
        foreach (var (other, flower) in flowers) _ = flower.FadeTo(other == id ? 1 : 0.45f);
        var selected = flowers.First(one => one.Id == id).Flower;
        if (selected.GameObject.AllBelow<AvatarButton>().FirstOrDefault() is { } button) button.IsHappy = true;
        await selected.Bloom();
        chosen(id);
        Touchable = true;
    }
}
