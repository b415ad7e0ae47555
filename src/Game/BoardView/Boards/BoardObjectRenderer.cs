namespace Pawnhollow;

/// <summary>
/// Draws an object on a board. Its body is sorted among the others of its layer. Child objects with "Shadow" in their name lie on the
/// ground below all bodies; children with a renderer of their own are sorted by that.
/// </summary>
public class BoardObjectRenderer : Component, IOnLayer
{
    private readonly List<(Component Part, bool IsShadow)> parts = [];
    private readonly List<Visual> visuals = [];
    private int? raisedTo;
    private bool isFaded;

    public BoardLayer? Layer { get; set; }

    /// <summary>The layer renderer that sorts it now; null while it is on no board.</summary>
    public BoardLayerRenderer? LayerRenderer { get; private set; }

    /// <summary>The tile from which it was made, if a designer painted it.</summary>
    public virtual BoardObjectTile? Tile { get; set; }

    /// <summary>Added to the sorting order: higher values are drawn further in front.</summary>
    public int SortOrderOffset
    {
        get;
        set
        {
            field = value;
            Sort();
        }
    }

    /// <summary>Set if the object hides its cell: a move marker is then drawn on top of it, not on the ground.</summary>
    public bool ShowsMarkerOnTop { get; set; }

    /// <summary>
    /// Height of a move marker on this object above the centre of the cell, in units. Negative values put it at the feet and leave the face
    /// free.
    /// </summary>
    public float MarkerHeight { get; set; } = 0.42f;

    /// <summary>
    /// Whether the object is taller than a cell is deep, so that it hides most of the cell behind it while it stands upright.
    /// </summary>
    public bool IsTall => MarkerHeight < 0;

    /// <summary>Own opacity, 0 to 1. It is multiplied by that of the board.</summary>
    public float Alpha
    {
        get;
        set
        {
            field = value;
            RefreshAlpha();
        }
    } = 1;

    /// <summary>Opacity factor, 0 to 1: less than 1 where the horizon fade or the foreground layer hides the object.</summary>
    internal float FadeOpacity
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            RefreshAlpha();
        }
    } = 1;

    /// <summary>All visuals of the object and its children.</summary>
    public IReadOnlyList<Visual> Visuals => visuals;

    /// <summary>
    /// False if its board is still covered because the player has not reached it. Ignores <see cref="FadeOpacity"/>, because the camera may
    /// still be on its way.
    /// </summary>
    public bool IsVisible => Alpha * BoardOpacity > 0;

    private float BoardOpacity => LayerRenderer?.Alpha ?? 1;

    private float Opacity => Alpha * FadeOpacity * BoardOpacity;

    /// <summary>Collects the visuals again after the body has changed.</summary>
    public void Refresh()
    {
        parts.Clear();
        visuals.Clear();
        visuals.AddRange(GameObject.AllBelow<Visual>(includeInactive: true));
        Collect(GameObject, isShadow: false);
        Sort();
        if (Opacity < 1 || isFaded) RefreshAlpha();
    }

    /// <summary>
    /// Draws the object in front of everything on the boards, for a piece that captures another. Null restores the normal order.
    /// </summary>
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

    internal void SetLayerRenderer(BoardLayerRenderer? layer)
    {
        LayerRenderer = layer;
        if (layer is not null) Refresh();
    }

    protected override void OnCreated()
    {
        if (GameObject.Find<BoardPiece>() is { } piece) piece.Configured += Refresh;
        Refresh();
    }

    /// <summary>Collects what is sorted separately: sorting groups, and visuals outside of any group.</summary>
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
