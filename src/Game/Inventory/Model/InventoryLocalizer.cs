using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>Localises the names of all items and item types.</summary>
public sealed class InventoryLocalizer : Localizer
{
    [Inject] private readonly ItemDataBase itemDatabase = null!;
    [Inject] private readonly InventorySystem inventorySystem = null!;

    public override void Localize(Glocale locale, bool force = false)
    {
        if (locale == Locale && !force) return;
        base.Localize(locale, force);
        foreach (var localizable in itemDatabase.ItemTypes.Concat<ILocalizable>(itemDatabase.Items)) Localize(localizable);
        // Setting the inventory makes all views read the names again.
        inventorySystem.Inventory = inventorySystem.Inventory;
    }
}
