using System.Globalization;
using System.Text;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>
/// Merging two saves of a profile that was played on two computers. A save is written as the items of the player and, after "|", where
/// they were received or paid: "coin:1 bee:1 | beach/1 coin:4, shop/bee coin:-3 bee:1".
/// </summary>
public sealed class SaveMergerTests
{
    private static readonly FieldJsonSerializer Json = new(new StoredTypes().Add<ProfileStatus>());

    [Theory]
    // Items found, bought or paid only in the other save are merged. A coin from the same cell counts once.
    [InlineData("coin:2 | beach/1 coin:1, beach/2 coin:1", "coin:2 | beach/1 coin:1, beach/3 coin:1", "coin:3")]
    [InlineData("coin:1 | beach/1 coin:1", "coin:1 bee:1 | beach/1 coin:1, beach/2 coin:3, shop/bee coin:-3 bee:1", "coin:1 bee:1")]
    [InlineData("mitten:1 | beach/1 mitten:1", "rook:1 | beach/1 mitten:1, jail mitten:-1 rook:1", "mitten:0 rook:1")]
    [InlineData("crown:1 coin:1 | hall crown:1 coin:1", "crown:1 coin:2 | hall crown:1 coin:2", "crown:1 coin:2")]
    // The same outfit bought in both saves is paid once. Two outfits bought with the same coins are both kept.
    [InlineData("coin:1 bee:1 | beach/1 coin:4, shop/bee coin:-3 bee:1", "coin:1 bee:1 | beach/1 coin:4, shop/bee coin:-3 bee:1", null)]
    [InlineData("coin:0 bee:1 | beach/1 coin:3, shop/bee coin:-3 bee:1", "ghost:1 | beach/1 coin:3, shop/ghost coin:-3 ghost:1", "coin:0 bee:1 ghost:1")]
    // Of items without a known source, the larger amount counts.
    [InlineData("coin:5", "coin:9 bee:1", "coin:9 bee:1")]
    [InlineData("coin:9 bee:1", "coin:5", null)]
    // An update allows only 5 pawns. Saved amounts stay, but the sum of both saves is limited.
    [InlineData("coin:0 pawn:8", "coin:1 pawn:2", "coin:1 pawn:8")]
    [InlineData("pawn:2", "pawn:8", "pawn:8")]
    [InlineData("pawn:4 | beach/1 pawn:4", "pawn:4 | beach/2 pawn:4", "pawn:5")]
    // A profile that has started over has given up its earlier items.
    [InlineData("coin:1 | beach/1 coin:1", "coin:9 anew | beach/2 coin:9", null)]
    public void SaveMerger_adds_items_that_winning_save_is_missing(string better, string other, string? after)
    {
        using var game = new TestGame();
        foreach (var name in new[] { "coin", "crown", "mitten", "rook" }) game.Game.Content.Add(name, new Item(name, new ItemType($"{name}ItemType")));
        game.Game.Content.Add("pawn", new Item("pawn", new ItemType("pawnItemType") { Multiplicity = 5 }));
        foreach (var name in new[] { "bee", "ghost" })
            game.Game.Content.Add<Item>(name, new Outfit(name, new ItemType("OutfitItemType") { Multiplicity = 1, Stackable = false }));
        var saveMerger = new SaveMerger(game.Game.Content, Json);
        var joined = saveMerger.Merge(FileWith(better), FileWith(other));
        Assert.Equal(after, joined is null ? null : BelongingsIn(joined));
        // Merging again, in either order, changes nothing.
        if (joined is null) return;
        Assert.Null(saveMerger.Merge(joined, FileWith(other)));
        Assert.Null(saveMerger.Merge(joined, FileWith(better)));
    }

    /// <summary>Spent coins without a known source must not come back from an earlier save.</summary>
    [Fact]
    public void SaveMerger_takes_nothing_from_earlier_version_of_save()
    {
        using var game = new TestGame();
        Assert.Null(new SaveMerger(game.Game.Content, Json).Merge(FileWith("coin:2"), FileWith("coin:9"), isPast: true));
    }

    /// <summary>Merges the state of the world too. Otherwise the player could collect the same item again, or pay twice.</summary>
    [Fact]
    public void SaveMerger_merges_world_state_of_collected_items()
    {
        using var game = new TestGame();
        var joined = new SaveMerger(game.Game.Content, Json).Merge(FileWith("coin:0"), FileWith("coin:1 seen beach/1 | beach/1 coin:1"));
        Assert.True(StatusIn(joined!).Save!.ContainsSaveEntity("beach/1"));
    }

    private static byte[] FileWith(string text)
    {
        var (save, halves) = (new Save(), text.Split(" | "));
        var words = halves[0].Split(' ');
        foreach (var (word, place) in words.Zip(words.Skip(1)))
        {
            if (word == "seen") save.SetSaveEntityData(place, "taken");
        }
        save.SetSaveEntityData(InventorySaver.UsualGuid, FieldJsonSerializer.Untyped.Serialize(new InventorySaveData
        {
            Items = [.. Amounts(words).Select(one => new InventoryItemSaveData(one.Item, one.Amount, default, false))],
            Deals = [.. halves.Skip(1).SelectMany(half => half.Split(", ")).Select(place => place.Split(' '))
                .SelectMany(place => Amounts(place[1..]).Select(one => new LedgerEntry(place[0], one.Item, one.Amount)))],
        }));
        var model = new DataPersistenceObjectModel();
        model.Data["Status"] = new ProfileStatus { Save = save, Version = words.Contains("anew") ? 1 : 0 };
        return Encoding.UTF8.GetBytes(Json.Serialize(model));
    }

    private static IEnumerable<(string Item, int Amount)> Amounts(IEnumerable<string> words) =>
        words.Select(word => word.Split(':')).Where(word => word.Length == 2).Select(word => (word[0], int.Parse(word[1], CultureInfo.InvariantCulture)));

    private static string BelongingsIn(byte[] file)
    {
        var record = FieldJsonSerializer.Untyped.Deserialize<InventorySaveData>(StatusIn(file).Save!.GetSaveEntityData(InventorySaver.UsualGuid))!;
        return string.Join(' ', record.Items.Select(item => $"{item.Item}:{item.Amount}"));
    }

    private static ProfileStatus StatusIn(byte[] file) =>
        (ProfileStatus)Json.Deserialize<DataPersistenceObjectModel>(Encoding.UTF8.GetString(file))!.Data["Status"]!;
}
