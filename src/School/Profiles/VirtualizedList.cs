namespace Pawnhollow.School;

/// <summary>
/// A scrolling list that activates only the visible elements, so that a frame costs the same with 5 and with 500 profiles. All elements are
/// created at once.
/// </summary>
public sealed class VirtualizedList : Group
{
    private readonly Element[] elements;
    private readonly float rowHeight;
    private readonly ScrollArea area;
    private (int Columns, int First, int Last) visible;

    /// <summary>Creates a vertical list of rows, each as wide as the list.</summary>
    /// <param name="rows">The rows, from top to bottom.</param>
    /// <param name="rowHeight">Height of a row.</param>
    /// <param name="gap">Space between two rows.</param>
    public VirtualizedList(IEnumerable<Element> rows, float rowHeight, float gap) : this(rows, rowHeight, new Column(gap, "Rows").Aligned(Anchor.TopLeft), 28)
    {
    }

    /// <summary>Creates a list with several cells side by side.</summary>
    /// <param name="cells">The cells, row by row.</param>
    /// <param name="grid">Defines the number of columns and the size of a cell.</param>
    public VirtualizedList(IEnumerable<Element> cells, Grid grid) : this(cells, 0, grid.Aligned(Anchor.TopLeft), 0)
    {
    }

    private VirtualizedList(IEnumerable<Element> elements, float rowHeight, Layout layout, float rightMargin) : base("List")
    {
        this.elements = [.. elements];
        this.rowHeight = rowHeight;
        foreach (var element in this.elements)
        {
            element.GameObject.Active = false;
            layout.Add(new Group("Place").High(rowHeight).FillWidth(0, rightMargin).Holding(element.Fill()));
        }
        this.Fill().Holding(area = new ScrollArea(layout.FillWidth()));
    }

    /// <summary>Scroll position. Copy it to keep the position when the list is rebuilt.</summary>
    public float Offset { get => area.Offset; init => area.Offset = value; }

    /// <summary>Scrolls until the element is fully visible.</summary>
    public void Show(Element element) => area.Show(element.GameObject.Parent!.Get<Element>());

    protected override void LateUpdate()
    {
        base.LateUpdate();
        // Before its first layout the grid has no cell size, and nothing is visible.
        if (area.Content is Grid { CellSize: null }) return;
        var (columns, pitch) = area.Content is Grid grid
            ? (grid.Columns, grid.CellSize!.Value.Y + (grid.LineGap ?? grid.Gap))
            : (1, rowHeight + ((Layout)area.Content).Gap);
        var first = (int)(area.Offset / pitch);
        var now = (columns, First: first - 1, Last: first + (int)(area.Size.Y / pitch) + 2);
        if (now == visible) return;
        visible = now;
        for (var i = 0; i < elements.Length; i++) elements[i].GameObject.Active = i / columns >= now.First && i / columns <= now.Last;
    }
}
