using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>
/// Simplified inventory for devices without boards: one shell per square, and hats that cost three shells each. Saved in the game's format.
/// </summary>
public sealed class InventoryModel
{
    public const int Squares = 40;
    public const int Hats = 6;
    private const int Price = 3;

    private const string Taken = """{"name":"shell","active":false,"fields":[{"c":"BoardPieceItem","f":"picked","d":"True"}]}""";

    private readonly Save save;
    private readonly InventorySaveData record;
    private readonly ItemLedger itemLedger = new();

    public InventoryModel(Save save)
    {
        this.save = save;
        record = save.ContainsSaveEntity(InventorySaver.UsualGuid)
            ? FieldJsonSerializer.Untyped.Deserialize<InventorySaveData>(save.GetSaveEntityData(InventorySaver.UsualGuid))!
            : new InventorySaveData();
        itemLedger.Deals = record.Deals;
    }

    /// <summary>The squares and shops where the child has found or bought something.</summary>
    public IEnumerable<string> Places => save.Entities.Select(entity => entity.Guid).Where(place => place.StartsWith("square/", StringComparison.Ordinal))
        .Concat(Enumerable.Range(0, Hats).Where(hat => Count($"hat-{hat}") > 0).Select(hat => $"shop/hat-{hat}"));

    public int Shells => Count("shell");

    /// <summary>
    /// Number of shells beyond those found minus those spent. They are a compensation when two devices have spent the same shells.
    /// </summary>
    public int ExtraShells => Shells - Places.Sum(place => place.StartsWith("shop/", StringComparison.Ordinal) ? -Price : 1);

    /// <summary>Registers the items in the game's catalogue.</summary>
    public static void AddTo(Catalogue content)
    {
        content.Add("shell", new Item("shell", new ItemType("CollectableItemType")));
        for (var hat = 0; hat < Hats; hat++)
            content.Add<Item>($"hat-{hat}", new Outfit($"hat-{hat}", new ItemType("OutfitItemType") { Multiplicity = 1, Stackable = false }));
    }

    public int Count(string item) => record.Items.Where(one => one.Item == item).Sum(one => one.Amount);

    /// <summary>Takes the shell of a square, unless it was taken before.</summary>
    public void Find(int square)
    {
        var place = $"square/{square}";
        if (save.ContainsSaveEntity(place)) return;
        save.SetSaveEntityData(place, Taken);
        Change(place, "shell", 1);
    }

    /// <summary>Buys a hat if the child can pay for it and does not have it yet.</summary>
    public void Buy(int hat)
    {
        if (Shells < Price || Count($"hat-{hat}") > 0) return;
        Change($"shop/hat-{hat}", "shell", -Price);
        Change($"shop/hat-{hat}", $"hat-{hat}", 1);
    }

    private void Change(string place, string item, int amount)
    {
        var held = Count(item);
        record.Items.RemoveAll(one => one.Item == item);
        record.Items.Add(new InventoryItemSaveData(item, held + amount, default, false));
        itemLedger.Record(place, item, amount);
        record.Deals = itemLedger.Deals;
        save.SetSaveEntityData(InventorySaver.UsualGuid, FieldJsonSerializer.Untyped.Serialize(record));
    }
}
