using Newtonsoft.Json.Linq;

namespace Pawnhollow.Tests;

/// <summary>What the file of a child tells about the chapter that it plays.</summary>
public sealed class ProgressTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void ItCountsWhatTheChildOwnsAndKnowsWhatItWears()
    {
        using (var child = new BeachPlayer(folder, true))
        {
            child.Walk("7,16 8,16");
            child.Game.Do(() =>
            {
                foreach (var item in (string[])["card-rook", "outfit-pirate", "acorn", "acorn"])
                    child.Inventory.AddItem(child.Game.Game.Content.Get<Item>(item), 1);
                child.Scene.Services.Get<BoardPieceOutfitterSystem>().SetOutfit((Outfit)child.Game.Game.Content.Get<Item>("outfit-pirate"));
            });
            child.GoHome();
            child.Game.ExpectNoFailures();
        }
        var status = ReadStatus();
        Assert.Equal("0 crowns, 2 cards, 2 outfits, 1 chessPieces, 1 coins, 2 collectables",
            string.Join(", ", new[] { "crowns", "cards", "outfits", "chessPieces", "coins", "collectables" }.Select(name => $"{status[name]} {name}")));
        Assert.False((bool)status["isFirstLaunch"]!);
        Assert.InRange((float)status["playTime"]!, 1, 20);
        using var again = new BeachPlayer(folder);
        Assert.All(again.Leader.Thing.AllBelow<Puppet>(), puppet => Assert.Equal("pirate", puppet.Outfit));
    }

    [Fact]
    public void ADeviceWithoutMemoryMayEndTheGameAtOnce()
    {
        using var child = new BeachPlayer(folder);
        child.Game.Do(() => child.Inventory.AddItem(child.Game.Game.Content.Get<Item>("acorn"), 1));
        child.Game.Game.WarnOfLowMemory();
        Assert.True(child.Game.Game.Data.Flush());
        Assert.Equal(1, (int)ReadStatus()["collectables"]!);
    }

    [Fact]
    public void WhoBeginsAnewDoesNotFindTheOldWorldAgain()
    {
        using (var child = new BeachPlayer(folder, true))
        {
            child.Walk("7,16 8,16");
            child.Game.Do(child.Game.Game.Services.Get<ProfileStatusManager>().Reset);
            child.GoHome();
            child.GoIn();
            Assert.Equal((BeachPlayer.At("6,16"), 0), (child.Leader.Cell, child.Count("coin")));
            child.Walk("7,16 8,16");
        }
        using var again = new BeachPlayer(folder);
        Assert.Equal((BeachPlayer.At("8,16"), 1), (again.Leader.Cell, again.Count("coin")));
    }

    private JToken ReadStatus() => JObject.Parse(File.ReadAllText(Path.Combine(folder, "data", "profile_auto.json")))["dataValues"]![0]!;
}
