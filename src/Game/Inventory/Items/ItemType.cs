using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>A type of items, such as coins, cards or outfits, with the rules for storing them in the inventory.</summary>
public sealed class ItemType(string name) : ILocalizable
{
    public string Name { get; } = name;

    /// <summary>Name of the picture on the tab of its page in the bag.</summary>
    public string? Icon { get; init; }

    public string LabelSingular { get; set; } = "";

    public string LabelMultiple { get; set; } = "";

    /// <inheritdoc cref="Item.Stackable"/>
    public bool Stackable { get; init; } = true;

    /// <inheritdoc cref="Item.Zeroable"/>
    public bool Zeroable { get; init; } = true;

    /// <summary>Default for <see cref="Item.Multiplicity"/>.</summary>
    public int Multiplicity { get; init; }

    /// <summary>Default for <see cref="Item.Slots"/>.</summary>
    public IReadOnlyList<Slot> Slots { get; init; } = [];

    /// <summary>Default for <see cref="Item.ItemTemplate"/>.</summary>
    public Func<GameObject>? ItemTemplate { get; init; }

    /// <summary>Whether these are coins, which have a HUD counter as crowns do.</summary>
    public bool IsCoin => Name.Contains("coin", StringComparison.OrdinalIgnoreCase);

    public bool IsCrown => Name.Contains("crown", StringComparison.OrdinalIgnoreCase);

    public IEnumerable<LocalizedField> LocalizedFields { get; } =
        [new(nameof(LabelSingular), $"{name}.labelSingular"), new(nameof(LabelMultiple), $"{name}.labelMultiple")];

    public override string ToString() => Name;
}
