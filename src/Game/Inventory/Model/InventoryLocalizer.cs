using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>Keeps the names of all items in the language of the game, also of those that the child does not have.</summary>
public sealed class InventoryLocalizer : Localizer
{
    [Inject] private readonly ItemDataBase itemDatabase = null!;
    [Inject] private readonly InventorySystem inventorySystem = null!;

    public override void Localize(Glocale locale, bool force = false)
    {
        if (locale == Locale && !force) return;
        base.Localize(locale, force);
        foreach (var localizable in itemDatabase.ItemTypes.Concat<ILocalizable>(itemDatabase.Items)) Localize(localizable);
        // All that show a name read it anew.
        inventorySystem.Inventory = inventorySystem.Inventory;
    }
}
