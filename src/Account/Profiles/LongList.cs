namespace Pawnhollow.Account;

/// <summary>A list of rows that scrolls. Only those live that can be seen, so it costs the same for five children and for five hundred.</summary>
public sealed class LongList : Group
{
    private readonly Element[] rows;
    private readonly float pitch;
    private readonly ScrollArea area;
    private (int First, int Last) seen = (0, -1);

    /// <param name="rows">From the top to the bottom.</param>
    /// <param name="rowHigh">How high each of them is.</param>
    /// <param name="gap">What lies between them.</param>
    public LongList(IEnumerable<Element> rows, float rowHigh, float gap) : base("List")
    {
        this.rows = [.. rows];
        pitch = rowHigh + gap;
        var column = new Column(gap, "Rows").Aligned(Anchor.TopLeft);
        foreach (var row in this.rows)
        {
            row.Thing.Active = false;
            column.Add(new Group("Place").High(rowHigh).FillWidth(0, 28).Holding(row.Fill()));
        }
        this.Fill().Holding(area = new ScrollArea(column.FillWidth()));
    }

    /// <summary>How far it has been scrolled, so that one made anew is where the last one was.</summary>
    public float Offset { get => area.Offset; init => area.Offset = value; }

    protected override void LateStep()
    {
        base.LateStep();
        var first = (int)(area.Offset / pitch);
        var now = (First: first - 1, Last: first + (int)(area.Size.Y / pitch) + 2);
        if (now == seen) return;
        seen = now;
        for (var i = 0; i < rows.Length; i++) rows[i].Thing.Active = i >= now.First && i <= now.Last;
    }
}
