using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Definition of an item that the player can own, such as a coin, a card or a rook. The <see cref="Inventory"/> keeps the amounts. Saves,
/// maps and texts refer to it by name.
/// </summary>
public class Item(string name, ItemType itemType) : ILocalizable
{
    public string Name { get; } = name;

    public ItemType ItemType { get; } = itemType;

    /// <summary>Name of its picture, such as "items/coin".</summary>
    public string? Body { get; init; }

    /// <summary>Scale of the picture on a board.</summary>
    public float Size { get; init; } = 1;

    /// <summary>The point of the picture that touches the ground.</summary>
    public SKPoint Foot { get; init; }

    /// <summary>Localised name.</summary>
    public string Label { get; set; } = "";

    public string Description { get; set; } = "";

    /// <summary>Free reference for the code that defines the item. The inventory does not read it.</summary>
    public object? UserData { get; init; }

    /// <summary>The shape of the item as offsets from its slot. By default that of its type.</summary>
    public IReadOnlyList<Slot> Slots { get => field.Count > 0 ? field : ItemType.Slots; init; } = [];

    /// <summary>Maximum amount. By default that of its type.</summary>
    public int Multiplicity { get => field == -1 ? ItemType.Multiplicity : field; init; } = -1;

    /// <summary>Whether shops sell it only to a player who has never had one. The player can still find more.</summary>
    public bool IsSoldOnce { get; init; }

    /// <summary>Whether one slot holds all copies of the item and shows their number. Otherwise, each copy has its own slot.</summary>
    public bool Stackable => ItemType.Stackable;

    /// <summary>Whether it keeps its slot when the amount is 0.</summary>
    public bool Zeroable => ItemType.Zeroable;

    /// <summary>Creates the object on a board. An item without a template cannot be placed there.</summary>
    public Func<GameObject>? ItemTemplate { get => field ?? ItemType.ItemTemplate; set; }

    /// <summary>
    /// Order in which the player finds the items of this type. The bag shows the silhouette of the first missing one. Negative for an
    /// item that can't be found.
    /// </summary>
    public int UnlockOrder { get; init; }

    public virtual IEnumerable<LocalizedField> LocalizedFields { get; } = [new(nameof(Label), $"{name}.label")];

    public override string ToString() => Name;
}
