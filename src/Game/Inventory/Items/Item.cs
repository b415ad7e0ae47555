using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Something that the child can own: a coin, a card, a rook. There is one object for each; how many the child has is the
/// business of the <see cref="Inventory"/>. Saves and texts know it by its name.
/// </summary>
public class Item(string name, ItemType itemType) : ILocalizable
{
    public string Name { get; } = name;

    public ItemType ItemType { get; } = itemType;

    /// <summary>The picture of it, such as "items/coin".</summary>
    public string? Body { get; init; }

    /// <summary>How large that picture is on a board.</summary>
    public float Size { get; init; } = 1;

    /// <summary>The point of the picture that lies on the ground.</summary>
    public SKPoint Foot { get; init; }

    /// <summary>What it is called, in the language of the child.</summary>
    public string Label { get; set; } = "";

    public string Description { get; set; } = "";

    /// <summary>The places that it covers in the inventory, counted from the one where it lies; without any, those of its kind.</summary>
    public IReadOnlyList<Slot> Slots { get => field.Count > 0 ? field : ItemType.Slots; init; } = [];

    /// <summary>How many the child can have; -1 for as many as its kind says.</summary>
    public int Multiplicity { get => field == -1 ? ItemType.Multiplicity : field; init; } = -1;

    /// <summary>Counted in one place instead of lying there one by one.</summary>
    public bool Stackable => ItemType.Stackable;

    /// <summary>Keeps its place when the child has none any more.</summary>
    public bool Zeroable => ItemType.Zeroable;

    /// <summary>Makes the object that lies on a board; an item without one can't lie there.</summary>
    public Func<GameObject>? ItemTemplate { get => field ?? ItemType.ItemTemplate; set; }

    /// <summary>When the child meets it, beside others of its kind. The bag shows the shape of the earliest that is missing.</summary>
    public int UnlockOrder { get; init; }

    public virtual IEnumerable<LocalizedField> LocalizedFields { get; } = [new(nameof(Label), $"{name}.label")];

    public override string ToString() => Name;
}
