namespace Pawnhollow.Engine;

/// <summary>
/// Sorts the visuals of its object and of those below it as a unit among all others. Inside the group, they are sorted by layer, order and
/// height above the ground, then by their position in the tree.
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
