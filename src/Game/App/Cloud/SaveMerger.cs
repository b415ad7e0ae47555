using System.Text;

namespace Pawnhollow;

/// <summary>
/// Merges the progress that only the losing save has into the winning one, source by source. A source is a saved object of the world that
/// gives or takes items, such as a coin on a cell or a shop. If it has given or taken more in the losing save, the winner takes over its
/// state and its ledger entries. So nothing found or paid is lost, and nothing counts twice.
/// </summary>
/// <remarks>
/// Merging works in any order, on any device, and adds nothing twice, even if the saves were merged before. For items without a known
/// source, the larger amount counts.
/// </remarks>
public sealed class SaveMerger(Catalogue content, ISerializer<string> serializer)
{
    private readonly Dictionary<string, Item> items = content.All<Item>().DistinctBy(item => item.Name).ToDictionary(item => item.Name);

    /// <summary>Returns the winning save with the additions, or null if there are none.</summary>
    /// <param name="better">The winning save, whose world is kept.</param>
    /// <param name="other">The losing save.</param>
    /// <param name="isPast">Whether `better` may be a later version of `other`. Then missing items were spent, not lost.</param>
    public byte[]? Merge(byte[] better, byte[] other, bool isPast = false)
    {
        var model = Read(better);
        if (FindStatus(model) is not { Save: { } world } status || FindStatus(Read(other)) is not { Save: { } otherWorld } otherStatus) return null;
        // Progress from before a reset must not come back.
        if (status.Version != otherStatus.Version) return null;
        var (inventory, otherInventory) = (ReadInventory(world), ReadInventory(otherWorld));
        var ledger = inventory.Deals.ToLookup(entry => entry.SourceId);
        var moreInOther = otherInventory.Deals.GroupBy(entry => entry.SourceId)
            .Where(source => TotalOf(source) > TotalOf(ledger[source.Key])).ToDictionary(source => source.Key);
        var merged = inventory.Deals.Where(entry => !moreInOther.ContainsKey(entry.SourceId))
            .Concat(moreInOther.Values.SelectMany(source => source)).ToList();
        var hasChanged = moreInOther.Count > 0;
        foreach (var name in inventory.Items.Concat(otherInventory.Items).Select(item => item.Item)
            .Concat(merged.Select(entry => entry.Item)).Distinct().ToArray())
        {
            var withoutSource = AmountWithoutSource(inventory, name);
            // A negative amount means that the player has paid with items whose source is unknown, so keep it.
            hasChanged |= SetAmount(name,
                (isPast || withoutSource < 0 ? withoutSource : Math.Max(withoutSource, AmountWithoutSource(otherInventory, name))) + SumOf(merged, name));
        }
        if (!hasChanged) return null;
        foreach (var source in moreInOther.Keys.Where(otherWorld.ContainsSaveEntity))
            world.SetSaveEntityData(source, otherWorld.GetSaveEntityData(source));
        inventory.Deals = merged;
        world.SetSaveEntityData(InventorySaver.UsualGuid, FieldJsonSerializer.Untyped.Serialize(inventory));
        return TrailingChecksum.Append(Encoding.UTF8.GetBytes(serializer.Serialize(model)));

        bool SetAmount(string name, int amount)
        {
            var item = items.GetValueOrDefault(name);
            var before = AmountOf(inventory, name);
            // A saved amount may exceed the multiplicity, because an update has lowered that. Only a larger sum is limited.
            var limit = item is { Multiplicity: > 0 } ? Math.Max(item.Multiplicity, Math.Max(before, AmountOf(otherInventory, name))) : int.MaxValue;
            // The same coins may have been spent in both saves, so the sum can be negative.
            amount = Math.Clamp(amount, 0, limit);
            if (amount == before) return false;
            var index = inventory.Items.FindIndex(one => one.Item == name);
            if (index < 0) inventory.Items.Add(new InventoryItemSaveData(name, amount, default, false));
            else inventory.Items[index] = inventory.Items[index] with { Amount = inventory.Items[index].Amount + amount - before };
            AddToStatus(status, item, amount - before);
            if (before == 0 && otherStatus.CurrentOutfit == name) status.CurrentOutfit = name;
            return true;
        }
    }

    private static int TotalOf(IEnumerable<LedgerEntry> ledger) => ledger.Sum(entry => Math.Abs(entry.Amount));

    private static int SumOf(IEnumerable<LedgerEntry> ledger, string item) =>
        ledger.Where(entry => entry.Item == item).Sum(entry => entry.Amount);

    private static int AmountOf(InventorySaveData inventory, string item) =>
        inventory.Items.Where(one => one.Item == item).Sum(one => one.Amount);

    private static int AmountWithoutSource(InventorySaveData inventory, string item) => AmountOf(inventory, item) - SumOf(inventory.Deals, item);

    private static void AddToStatus(ProfileStatus status, Item? item, int more)
    {
        if (item is null) return;
        if (item.ItemType.IsCoin) status.Coins += more;
        else if (item.ItemType.IsCrown) status.Crowns += more;
        else if (item is Card) status.Cards += more;
        else if (item is Outfit) status.Outfits += more;
        else if (item is ChessPiece) status.ChessPieces += more;
        else status.Collectables += more;
    }

    private static ProfileStatus? FindStatus(DataPersistenceObjectModel model) =>
        model.Data.GetValueOrDefault(ProfileStatusManager.StorageKey) as ProfileStatus;

    /// <summary>Reads the inventory. A new profile has a world, but no inventory yet.</summary>
    private static InventorySaveData ReadInventory(Save save) => save.ContainsSaveEntity(InventorySaver.UsualGuid)
        ? FieldJsonSerializer.Untyped.Deserialize<InventorySaveData>(save.GetSaveEntityData(InventorySaver.UsualGuid)) ?? new()
        : new();

    private DataPersistenceObjectModel Read(byte[] file) => TrailingChecksum.Verify(file) == false
        ? throw new UnreadableDataException("The checksum of the save is wrong.")
        : serializer.Deserialize<DataPersistenceObjectModel>(Encoding.UTF8.GetString(file)) ?? new();
}
