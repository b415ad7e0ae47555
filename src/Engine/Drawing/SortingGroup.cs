namespace Pawnhollow.Engine;

/// <summary>
/// Makes all visuals of its object and below it one thing to the outside. Inside they sort among themselves by layer and
/// order, and then in the order of the tree.
/// </summary>
public sealed class SortingGroup : Component
{
    /// <inheritdoc cref="Visual.Layer"/>
    public string Layer
    {
        get => SortingLayers.NameOf(LayerRank);
        set => LayerRank = SortingLayers.RankOf(value);
    }

    public int Order { get; set; }

    internal int LayerRank { get; private set; }
}
