namespace Pawnhollow.School;

/// <summary>Many of a kind that scroll. Only those live that can be seen, so it costs the same for five children and for five hundred.</summary>
public sealed class LongList : Group
{
    private readonly Element[] all;
    private readonly float high;
    private readonly ScrollArea area;
    private (int Across, int First, int Last) seen;

    /// <summary>One below the other, each as wide as the list.</summary>
    /// <param name="rows">From the top to the bottom.</param>
    /// <param name="high">How high each of them is.</param>
    /// <param name="gap">What lies between them.</param>
    public LongList(IEnumerable<Element> rows, float high, float gap) : this(rows, high, new Column(gap, "Rows").Aligned(Anchor.TopLeft), 28)
    {
    }

    /// <summary>Several side by side.</summary>
    /// <param name="cells">Line by line.</param>
    /// <param name="grid">Has the number of its columns, and the size of a cell.</param>
    public LongList(IEnumerable<Element> cells, Grid grid) : this(cells, 0, grid.Aligned(Anchor.TopLeft), 0)
    {
    }

    private LongList(IEnumerable<Element> all, float high, Layout places, float beside) : base("List")
    {
        this.all = [.. all];
        this.high = high;
        foreach (var one in this.all)
        {
            one.GameObject.Active = false;
            places.Add(new Group("Place").High(high).FillWidth(0, beside).Holding(one.Fill()));
        }
        this.Fill().Holding(area = new ScrollArea(places.FillWidth()));
    }

    /// <summary>How far it has been scrolled, so that one made anew is where the last one was.</summary>
    public float Offset { get => area.Offset; init => area.Offset = value; }

    /// <summary>Moves it so far that one of them is seen whole.</summary>
    public void Show(Element one) => area.Show(one.GameObject.Parent!.Get<Element>());

    protected override void LateUpdate()
    {
        base.LateUpdate();
        // Until it has been laid out for the shape of the window, none of them is seen.
        if (area.Content is Grid { CellSize: null }) return;
        var (across, pitch) = area.Content is Grid grid
            ? (grid.Columns, grid.CellSize!.Value.Y + (grid.LineGap ?? grid.Gap))
            : (1, high + ((Layout)area.Content).Gap);
        var first = (int)(area.Offset / pitch);
        var now = (across, First: first - 1, Last: first + (int)(area.Size.Y / pitch) + 2);
        if (now == seen) return;
        seen = now;
        for (var i = 0; i < all.Length; i++) all[i].GameObject.Active = i / across >= now.First && i / across <= now.Last;
    }
}
