using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>A kind of items, such as coins, cards or outfits, and how the inventory keeps them.</summary>
public sealed class ItemType(string name) : ILocalizable
{
    public string Name { get; } = name;

    /// <summary>The picture on the tab of its page in the bag.</summary>
    public string? Icon { get; init; }

    /// <summary>What one of them is called, in the language of the child.</summary>
    public string LabelSingular { get; set; } = "";

    public string LabelMultiple { get; set; } = "";

    /// <inheritdoc cref="Item.Stackable"/>
    public bool Stackable { get; init; } = true;

    /// <inheritdoc cref="Item.Zeroable"/>
    public bool Zeroable { get; init; } = true;

    /// <summary>How many of each of them the child can have, where the item doesn't say it.</summary>
    public int Multiplicity { get; init; }

    /// <summary>The places that each of them covers, where the item doesn't say it.</summary>
    public IReadOnlyList<Slot> Slots { get; init; } = [];

    /// <summary>Makes the object that lies on a board, where the item has none of its own.</summary>
    public Func<GameObject>? ItemTemplate { get; init; }

    /// <summary>Coins and crowns have their own counters on the screen.</summary>
    public bool IsCoin => Name.Contains("coin", StringComparison.OrdinalIgnoreCase);

    public bool IsCrown => Name.Contains("crown", StringComparison.OrdinalIgnoreCase);

    public IEnumerable<LocalizedField> LocalizedFields { get; } =
        [new(nameof(LabelSingular), $"{name}.labelSingular"), new(nameof(LabelMultiple), $"{name}.labelMultiple")];

    public override string ToString() => Name;
}
