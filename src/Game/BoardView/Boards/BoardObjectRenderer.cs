namespace Pawnhollow;

/// <summary>
/// Draws something that stands on a board. Its body is sorted with all others of its layer; its shadow, which is on an object
/// whose name contains "Shadow", lies on the ground below them all. What has a renderer of its own below it is sorted by that.
/// </summary>
public class BoardObjectRenderer : Component, IOnLayer
{
    private readonly List<(Component Part, bool IsShadow)> parts = [];
    private readonly List<Visual> visuals = [];
    private int? raisedTo;
    private bool isFaded;

    /// <summary>The layer on which it is drawn.</summary>
    public BoardLayer? Layer { get; set; }

    /// <summary>Where it is sorted just now; none while it is on no board.</summary>
    public BoardLayerRenderer? LayerRenderer { get; private set; }

    /// <summary>The tile that it stands for, if a designer painted it.</summary>
    public virtual BoardObjectTile? Tile { get; set; }

    /// <summary>So much further in front it is drawn than others on its layer, or further behind.</summary>
    public int SortOrderOffset
    {
        get;
        set
        {
            field = value;
            Sort();
        }
    }

    /// <summary>It hides its cell, so it wears the flower that invites others there on its head.</summary>
    public bool ShowsMarkerOnTop { get; set; }

    /// <summary>How high it wears it above the middle of its cell, in units; below that it lies at its feet and leaves the face free.</summary>
    public float MarkerHeight { get; set; } = 0.42f;

    /// <summary>Taller than a square is deep: when it stands upright one sees little of the square behind it.</summary>
    public bool IsTall => MarkerHeight < 0;

    /// <summary>Its own opacity, from 0 to 1. That of the board comes on top.</summary>
    public virtual float Alpha
    {
        get;
        set
        {
            field = value;
            RefreshAlpha();
        }
    } = 1;

    /// <summary>Less than 1 for who is so far away that the haze of the horizon hides him.</summary>
    internal float Nearness
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            RefreshAlpha();
        }
    } = 1;

    /// <summary>All that is drawn of it.</summary>
    public IReadOnlyList<Visual> Visuals => visuals;

    /// <summary>What stands on a board that nobody has reached yet can't be seen.</summary>
    public bool IsSeen => Opacity > 0;

    private float Opacity => Alpha * Nearness * (LayerRenderer?.Alpha ?? 1);

    /// <summary>Looks for its parts again, after its body has changed.</summary>
    public void Refresh()
    {
        parts.Clear();
        visuals.Clear();
        visuals.AddRange(GameObject.AllBelow<Visual>(includeInactive: true));
        Collect(GameObject, isShadow: false);
        Sort();
        if (Opacity < 1 || isFaded) RefreshAlpha();
    }

    /// <summary>Draws it in front of everything on the boards, as a piece that takes another one. Null puts it back among the others.</summary>
    public void Raise(int? order)
    {
        raisedTo = order;
        Sort();
    }

    internal void RefreshAlpha()
    {
        isFaded = Opacity < 1;
        foreach (var visual in visuals) visual.Opacity = Opacity;
    }

    internal void Join(BoardLayerRenderer? layer)
    {
        LayerRenderer = layer;
        if (layer is not null) Refresh();
    }

    protected override void OnCreated()
    {
        if (GameObject.Find<BoardPiece>() is { } piece) piece.Configured += Refresh;
        Refresh();
    }

    /// <summary>Finds what the painter sorts by itself: groups, and visuals outside of any.</summary>
    private void Collect(GameObject gameObject, bool isShadow)
    {
        isShadow |= gameObject.Name.Contains("Shadow", StringComparison.OrdinalIgnoreCase);
        if (gameObject.Find<SortingGroup>() is { } group)
        {
            parts.Add((group, isShadow));
            return;
        }
        foreach (var visual in gameObject.All<Visual>()) parts.Add((visual, isShadow));
        foreach (var child in gameObject.Children)
        {
            if (child.Find<BoardObjectRenderer>() is null) Collect(child, isShadow);
        }
    }

    private void Sort()
    {
        var height = LayerRenderer?.Board.Height ?? 0;
        var layer = Layer ?? BoardLayer.Pieces;
        foreach (var (part, isShadow) in parts)
        {
            var order = isShadow
                ? BoardLayer.Shadows.OrderAt(height) + (Tile?.ShadowSortingOrderOffset ?? 0)
                : raisedTo ?? layer.OrderAt(height) + (Tile?.SortingOrderOffset ?? 0) + SortOrderOffset;
            var sortingLayer = !isShadow && raisedTo is not null ? "Gameplay" : layer.SortingLayer;
            if (part is SortingGroup group) (group.Layer, group.Order) = (sortingLayer, order);
            else if (part is Visual visual) (visual.Layer, visual.Order) = (sortingLayer, order);
        }
    }
}
