namespace Pawnhollow.Engine;

/// <summary>Visuals that are sorted together: those of one sorting group, or all visuals that are in none.</summary>
internal sealed class DrawGroup
{
    private readonly List<Entry> entries = [];

    public DrawGroup? Parent { get; private set; }

    public List<Visual> Masks { get; } = [];

    public void Begin(DrawGroup? parent)
    {
        Parent = parent;
        entries.Clear();
        Masks.Clear();
    }

    public void Add(Visual visual, float height) =>
        entries.Add(new Entry(visual, null, visual.LayerRank, visual.Order, height, Depth(visual.GameObject), entries.Count));

    public void Add(SortingGroup group, DrawGroup content, float height) =>
        entries.Add(new Entry(null, content, group.LayerRank, group.Order, height, Depth(group.GameObject), entries.Count));

    /// <summary>Appends all visuals of this group to a list, from back to front.</summary>
    public void Sort(List<SortedVisual> sorted)
    {
        entries.Sort();
        foreach (var entry in entries)
        {
            if (entry.Visual is not null) sorted.Add(new SortedVisual(entry.Visual, this));
            else entry.Group!.Sort(sorted);
        }
    }

    /// <summary>
    /// Returns the sort key for depth. Outside of groups, objects lower on the screen are in front. Inside a group this is ignored: a hat
    /// must not go behind the head.
    /// </summary>
    private float Depth(GameObject gameObject) => Parent is null ? -gameObject.WorldMatrix.M32 : 0;

    private readonly record struct Entry(
        Visual? Visual, DrawGroup? Group, int Layer, int Order, float Height, float Depth, int Index) : IComparable<Entry>
    {
        public int CompareTo(Entry other)
        {
            var result = Layer.CompareTo(other.Layer);
            if (result == 0) result = Order.CompareTo(other.Order);
            if (result == 0) result = Height.CompareTo(other.Height);
            if (result == 0) result = Depth.CompareTo(other.Depth);
            return result != 0 ? result : Index.CompareTo(other.Index);
        }
    }
}
