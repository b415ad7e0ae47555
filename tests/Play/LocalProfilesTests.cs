using System.Runtime.CompilerServices;
using Newtonsoft.Json;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>Several profiles on the same device.</summary>
public sealed class LocalProfilesTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>Switches profiles on the beach itself, where the objects still hold the state of the previous profile.</summary>
    [Fact]
    public void Profiles_keep_own_coins_cell_and_outfit_after_restart()
    {
        using (var child = new BeachPlayer(folder, true))
        {
            child.Walk("9,16 10,16");
            Wear(child, "pirate");
            child.SwitchProfile("bo");
            Assert.Equal("0 coins at 8,16 in his own clothes", Describe(child));
            var first = File.ReadAllBytes(FileOf("auto"));
            child.Walk("9,16");
            child.Game.RunOnMainThread(() => child.Inventory.AddItem(child.Game.Game.Content.Get<Item>("coin"), 5));
            child.Game.Wait(2);
            Assert.Equal(first, File.ReadAllBytes(FileOf("auto")));
            child.SwitchProfile("auto");
            Assert.Equal("1 coins at 10,16 in pirate", Describe(child));
            child.Game.ExpectNoFailures();
        }
        using (var child = new BeachPlayer(folder, true))
        {
            Assert.Equal("1 coins at 10,16 in pirate", Describe(child));
            child.SwitchProfile("bo");
            Assert.Equal("6 coins at 9,16 in his own clothes", Describe(child));
            child.Game.ExpectNoFailures();
        }
    }

    /// <summary>An object that is still referenced could show or save the old profile's data for the next one.</summary>
    [Fact]
    public void Services_of_previous_profile_are_garbage_collected()
    {
        using var child = new BeachPlayer(folder, true);
        var before = Leave(child);
        child.Game.Wait(1);
        GC.Collect();
        Assert.DoesNotContain(before, one => one.IsAlive);
    }

    [Fact]
    public void ProfileContext_cannot_be_loaded_twice()
    {
        using var child = new BeachPlayer(folder);
        Assert.Throws<InvalidOperationException>(() => child.Game.Load(nameof(ProfileContext), new SceneLoadOptions { Additive = true }));
        child.Walk("9,16 10,16");
        Assert.Equal(1, child.Count("coin"));
    }

    /// <summary>The first versions stored profiles and saves in the preferences, with other names for the items.</summary>
    [Fact]
    public void Profile_of_first_version_keeps_coins_and_crowns()
    {
        const string Items = """{"items":[{"item":"Consumable_Coin","amount":14},{"item":"Consumable_Crown","amount":3}]}""";
        using (var game = new TestGame(folder))
        {
            var old = new DataPersistence(game.Game.Preferences, "ZUVO_CHESS");
            old.SetString("ProfileManagement", """{"profiles":[{"name":"Mia","ticksAtCreation":637134336000000001}],"current":0}""");
            old.SetString("Profile.637134336000000001.0.GameSave",
                JsonConvert.SerializeObject(new { saveEntities = new[] { "515624f6-8013-4c31-809a-823c42240d65", Items } }));
        }
        for (var coins = 14; coins < 16; coins++)
        {
            using var child = new BeachPlayer(folder, true);
            Assert.Equal((coins, 3), (child.Count("coin"), child.Count("crown")));
            Assert.Equal((1, 1, 1), (child.Count("king"), child.Count("card-king"), child.Count("outfit-royal")));
            if (coins == 14) child.Walk("9,16 10,16");
            child.ReturnToTitle();
            child.Game.ExpectNoFailures();
        }
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference[] Leave(BeachPlayer child)
    {
        var services = child.Scene.Services;
        var progress = services.Get<ProfileStatusManager>();
        WeakReference[] all = [new(progress), new(progress.Status), new(services.Get<WorldSystem>()), new(services.Get<InventorySystem>())];
        child.SwitchProfile("bo");
        return all;
    }

    private static void Wear(BeachPlayer child, string outfit) => child.Game.RunOnMainThread(() =>
        child.Scene.Services.Get<BoardPieceOutfitterSystem>().SetOutfit((Outfit)child.Game.Game.Content.Get<Item>($"outfit-{outfit}")));

    private static string Describe(BeachPlayer child)
    {
        var place = new[] { "8,16", "9,16", "10,16" }.Single(place => BeachPlayer.At(place) == child.PlayerPiece.Cell);
        return $"{child.Count("coin")} coins at {place} in {child.PlayerPiece.GameObject.FindBelow<Puppet>()!.Outfit ?? "his own clothes"}";
    }

    private string FileOf(string profile) => Path.Combine(folder, "data", $"profile_{profile}.json");
}
