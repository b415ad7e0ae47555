using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>
/// What a child carries on a device without boards: shells, each of which lies in a square of its own, and hats, each of which costs three of them.
/// It is saved as in the game.
/// </summary>
public sealed class InventoryModel
{
    public const int Squares = 40;
    public const int Hats = 6;
    private const int Price = 3;

    private const string Taken = """{"name":"shell","active":false,"fields":[{"c":"BoardPieceItem","f":"picked","d":"True"}]}""";

    private readonly Save save;
    private readonly bool isNoted;
    private readonly InventorySaveData record;
    private readonly ItemLedger itemLedger = new();

    /// <summary>The bag of a child that has a save. An older game does not note where something comes from.</summary>
    public InventoryModel(Save save, bool isNoted = true)
    {
        (this.save, this.isNoted) = (save, isNoted);
        record = save.ContainsSaveEntity(InventorySaver.UsualGuid)
            ? FieldJsonSerializer.Plain.Deserialize<InventorySaveData>(save.GetSaveEntityData(InventorySaver.UsualGuid))!
            : new InventorySaveData();
        itemLedger.Deals = record.Deals;
    }

    /// <summary>Where the child has found or bought something.</summary>
    public IEnumerable<string> Places => save.Entities.Select(entity => entity.Guid).Where(place => place.StartsWith("square/", StringComparison.Ordinal))
        .Concat(Enumerable.Range(0, Hats).Where(hat => Count($"hat-{hat}") > 0).Select(hat => $"shop/hat-{hat}"));

    public int Shells => Count("shell");

    /// <summary>How many shells more the child has than it has found and paid: it got them as a present when it had spent the same ones twice.</summary>
    public int Presents => Shells - Places.Sum(place => place.StartsWith("shop/", StringComparison.Ordinal) ? -Price : 1);

    /// <summary>The game knows what there is.</summary>
    public static void AddTo(Catalogue content)
    {
        content.Add("shell", new Item("shell", new ItemType("CollectableItemType")));
        for (var hat = 0; hat < Hats; hat++)
            content.Add<Item>($"hat-{hat}", new Outfit($"hat-{hat}", new ItemType("OutfitItemType") { Multiplicity = 1, Stackable = false }));
    }

    public int Count(string item) => record.Items.Where(one => one.Item == item).Sum(one => one.Amount);

    /// <summary>Takes the shell in a square, unless it was taken before.</summary>
    public void Find(int square)
    {
        var place = $"square/{square}";
        if (save.ContainsSaveEntity(place)) return;
        save.SetSaveEntityData(place, Taken);
        Change(place, "shell", 1);
    }

    /// <summary>Buys a hat that the child can pay and does not have.</summary>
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
        if (isNoted) itemLedger.Record(place, item, amount);
        record.Deals = itemLedger.Deals;
        save.SetSaveEntityData(InventorySaver.UsualGuid, FieldJsonSerializer.Plain.Serialize(record));
    }
}
