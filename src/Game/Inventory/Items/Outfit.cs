namespace Pawnhollow;

/// <summary>Clothes for all pieces of a side.</summary>
public sealed class Outfit(string name, ItemType itemType) : Item(name, itemType)
{
    /// <summary>What the child's pieces put on, by its name in their wardrobe; none for the clothes in which they were drawn.</summary>
    public string? Skin { get; init; }

    /// <summary>What the other side wears with it.</summary>
    public string? EnemySkin { get; init; }
}
