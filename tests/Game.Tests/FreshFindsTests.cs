using System.Text;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>A child plays, and a better save from the cloud takes the place of its own.</summary>
public sealed class FreshFindsTests
{
    private static readonly FieldJsonSerializer Json = new(new StoredTypes().Add<ProfileStatus>());

    [Theory]
    [InlineData("coin:2", "coin:5", "coin:1 crown:4", "coin:4 crown:4")]
    [InlineData("coin:6", "coin:0 bee:1", "coin:9", "coin:9 bee:1")]
    [InlineData("coin:6 bee:1", "coin:7 bee:1", "coin:1", "coin:2")]
    [InlineData("", "coin:3 bee:1", "coin:1 bee:1", "coin:4 bee:1")]
    [InlineData("crown:1", "crown:2 key:1", "crown:3", null)]
    [InlineData("coin:2", "coin:1", "coin:9", null)]
    [InlineData("coin:2", "coin:5", "coin:0 anew", null)]
    public void ItKeepsTheCoinsAndOutfitsThatItHasJustGot(string before, string played, string better, string? after)
    {
        using var game = new TestGame();
        foreach (var item in new[] { new Item("coin", new ItemType("CoinItemType")), new Outfit("bee", new ItemType("OutfitItemType")) })
            game.Game.Content.Add(item.Name, item);
        var finds = new FreshFinds(game.Game.Content, Json, game.Game.Data);
        var child = new Sync.Profile("emil", "Emil");
        game.Game.Data.Write(StorageUtility.GetProfileSavePath(child.Id), FileWith(before));
        finds.Begin(child);
        Assert.Equal(after, finds.AddTo(FileWith(better), child, FileWith(played)) is { } file ? BelongingsIn(file) : null);
    }

    private static byte[] FileWith(string belongings)
    {
        var save = new Save();
        save.SetSaveEntityData(InventorySaver.UsualGuid, FieldJsonSerializer.Plain.Serialize(new InventorySaveData
        {
            Items = [.. belongings.Split(' ').Select(item => item.Split(':')).Where(item => item.Length == 2)
                .Select(item => new InventoryItemSaveData(item[0], int.Parse(item[1]), default, false))],
        }));
        var model = new DataPersistenceObjectModel();
        model.Data["Status"] = new ProfileStatus { Save = save, Version = belongings.Contains("anew") ? 1 : 0 };
        return Encoding.UTF8.GetBytes(Json.Serialize(model));
    }

    private static string BelongingsIn(byte[] file)
    {
        var status = (ProfileStatus)Json.Deserialize<DataPersistenceObjectModel>(Encoding.UTF8.GetString(file))!.Data["Status"]!;
        var record = FieldJsonSerializer.Plain.Deserialize<InventorySaveData>(status.Save!.GetSaveEntityData(InventorySaver.UsualGuid))!;
        return string.Join(' ', record.Items.Select(item => $"{item.Item}:{item.Amount}"));
    }
}
