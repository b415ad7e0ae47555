namespace Pawnhollow.Shell;

/// <summary>
/// The children on their lawn, side by side, or two and two in a window that is higher than wide. A touch on a face lets its petals open, and
/// that child plays. Where there are too many, the lawn is scrolled.
/// </summary>
/// <param name="chosen">Gets the id of the child that was touched.</param>
/// <param name="added">What a touch on the flower of nobody does; without it, there is none.</param>
public sealed class GameProfileListView(Action<string> chosen, Action? added = null) : Group("Children")
{
    private const int FewChildren = 3;

    /// <summary>How much larger the one in bloom is, and how much smaller the one that has yet to come.</summary>
    private const float InBloom = 1.07f;
    private const float ToCome = 0.62f;

    /// <summary>From one flower to the next, at most and as a share of its ring at least.</summary>
    private const float Widest = 300;
    private const float Closest = 1.26f;

    /// <summary>So much is seen of the next one that does not fit.</summary>
    private const float Peep = 30;

    private readonly List<(string Id, ChildFlower Flower)> flowers = [];
    private IReadOnlyList<ListedChild> children = [];
    private string? last;
    private bool isFull;
    private ScreenShape? shape;

    /// <summary>Shows these in place of those that are there.</summary>
    /// <param name="children">From left to right.</param>
    /// <param name="last">The id of the one who played last.</param>
    /// <param name="isFull">Whether there is no room for anybody else.</param>
    public void Show(IReadOnlyList<ListedChild> children, string? last, bool isFull = false)
    {
        (this.children, this.last, this.isFull) = (children, last, isFull);
        shape = null;
    }

    protected override void LateStep()
    {
        if (Canvas is not { } canvas || shape == canvas.Shape || Width <= 0) return;
        shape = canvas.Shape;
        Build(shape.Value);
    }

    private void Build(ScreenShape shape)
    {
        Thing.ClearChildren();
        flowers.Clear();
        var isUpright = shape == ScreenShape.Upright;
        var count = children.Count + (added is null ? 0 : 1);
        var ring = children.Count > FewChildren ? 132f : shape == ScreenShape.Square ? 148 : 172;
        var apart = isUpright ? Width / 2 : Math.Min(Widest, Width / count);
        if (!isUpright && apart < ring * Closest)
        {
            var whole = MathF.Floor((Width - Peep) / (ring * Closest));
            apart = (Width - Peep + ring / 2) / (whole + 0.5f);
        }
        var high = isUpright ? Math.Max(Height / Math.Max(2, (count + 1) / 2), 330) - 30 : Height - 30;
        var lawn = new Grid(isUpright ? 2 : count, 0) { CellSize = null, CentresRest = true }.Padded(0, 10);
        foreach (var (id, face, name) in children)
        {
            var isLast = id == last;
            var wide = ring * (isLast ? InBloom : 1);
            var head = new FaceButton(face, () => _ = Run(() => Choose(id)), wide, $"child {id}") { Says = name, IsHappy = isLast };
            Plant(id, new ChildFlower(head, wide, high, isLast));
        }
        if (added is not null && !isFull)
        {
            var wide = ring * ToCome;
            Plant("", new ChildFlower(new Button("interface/children#new-child", clicked: added, name: "new child").Sized(wide, wide * 1.04f), wide, high * 0.74f));
        }
        Add(new ScrollArea(lawn, sideways: !isUpright, bar: false));

        void Plant(string id, ChildFlower flower)
        {
            flowers.Add((id, flower));
            lawn.Add(new Group("Place").Sized(apart, high).Holding(flower.At(Anchor.Bottom)));
        }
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
                if (flower.Thing.AllBelow<FaceButton>().FirstOrDefault() is { } face) face.IsHappy = true;
                await flower.Bloom();
            }
        }
        chosen(id);
        Touchable = true;
    }
}
