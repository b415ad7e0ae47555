using Newtonsoft.Json.Linq;
using Pawnhollow.Content;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>What the save of a profile holds, and when it is written.</summary>
public sealed class ProgressTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void Saved_status_has_item_counts_play_time_and_outfit()
    {
        using (var child = new BeachPlayer(folder, true))
        {
            Assert.Equal("outfit-royal", child.Scene.Services.Get<ProfileStatusManager>().Status.CurrentOutfit);
            child.Walk("9,16 10,16");
            child.Game.RunOnMainThread(() =>
            {
                foreach (var item in (string[])["card-rook", "outfit-pirate", "acorn", "acorn"])
                    child.Inventory.AddItem(child.Game.Game.Content.Get<Item>(item), 1);
                child.Scene.Services.Get<BoardPieceOutfitterSystem>().SetOutfit((Outfit)child.Game.Game.Content.Get<Item>("outfit-pirate"));
            });
            child.ReturnToTitle();
            child.Game.ExpectNoFailures();
        }
        var status = ReadStatus();
        Assert.Equal("0 crowns, 2 cards, 2 outfits, 1 chessPieces, 1 coins, 2 collectables",
            string.Join(", ",
                new[] { "crowns", "cards", "outfits", "chessPieces", "coins", "collectables" }.Select(name => $"{status[name]} {name}")));
        Assert.False((bool)status["isFirstLaunch"]!);
        Assert.InRange((float)status["playTime"]!, 1, 20);
        using var again = new BeachPlayer(folder);
        Assert.All(again.PlayerPiece.GameObject.AllBelow<Puppet>(), puppet => Assert.Equal("pirate", puppet.Outfit));
    }

    /// <summary>A product can save moves less often. The scene saves the latest ones when it ends.</summary>
    [Fact]
    public void Unsaved_moves_are_kept_on_return_to_title()
    {
        using var child = new BeachPlayer(folder, true);
        child.Game.RunOnMainThread(() => child.Scene.Find<SaveAutoSystem>()!.Remove());
        child.Walk("9,16 10,16");
        child.ReturnToTitle();
        child.StartFromTitle();
        Assert.Equal((BeachPlayer.At("10,16"), 1), (child.PlayerPiece.Cell, child.Count("coin")));
    }

    [Fact]
    public void Low_memory_warning_saves_progress_at_once()
    {
        using var child = new BeachPlayer(folder);
        child.Game.RunOnMainThread(() => child.Inventory.AddItem(child.Game.Game.Content.Get<Item>("acorn"), 1));
        child.Game.Game.WarnOfLowMemory();
        Assert.True(child.Game.Game.Data.Flush());
        Assert.Equal(1, (int)ReadStatus()["collectables"]!);
    }

    [Fact]
    public void Progress_reset_also_clears_saved_world()
    {
        using (var child = new BeachPlayer(folder, true))
        {
            child.Walk("9,16 10,16");
            child.Game.RunOnMainThread(child.Scene.Services.Get<ProfileStatusManager>().Reset);
            child.ReturnToTitle();
            child.StartFromTitle();
            Assert.Equal((BeachPlayer.At("8,16"), 0), (child.PlayerPiece.Cell, child.Count("coin")));
            child.Walk("9,16 10,16");
        }
        using var again = new BeachPlayer(folder);
        Assert.Equal((BeachPlayer.At("10,16"), 1), (again.PlayerPiece.Cell, again.Count("coin")));
    }

    /// <summary>
    /// Somebody looks into the game of a child that plays on another computer. A changed save could win against that child's progress.
    /// </summary>
    [Fact]
    public void Save_stays_unchanged_if_nobody_moves()
    {
        using (var child = new BeachPlayer(folder, true)) child.Walk("9,16 10,16");
        var before = ReadStatus().ToString();
        using (var somebody = new BeachPlayer(folder, true)) somebody.Game.Wait(30);
        Assert.Equal(before, ReadStatus().ToString());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Opening_film_starts_again_if_game_closed_during_it(bool isAfterReset)
    {
        using (var first = new TestGame(folder, AllContent.Install))
        {
            if (isAfterReset)
            {
                var chapter = first.Load(nameof(BeachChapter));
                _ = first.Begin(() => chapter.Services.Get<IResetProgressionCommand>().Execute());
                first.WaitForExternal(() => first.Game.Scenes.Active?.Name == nameof(OpeningFilm));
            }
            else
            {
                BeginStory(first);
            }
            first.Wait(10);
        }
        using var again = new TestGame(folder, AllContent.Install);
        BeginStory(again);

        static void BeginStory(TestGame game)
        {
            game.Load(nameof(Title));
            game.Wait(0.5);
            game.Tap("play");
            game.WaitForExternal(() => game.Game.Scenes.Active!.Name != nameof(Title));
            Assert.Equal(nameof(OpeningFilm), game.Game.Scenes.Active!.Name);
        }
    }

    /// <summary>A save between victory and prize would lose the prize for ever.</summary>
    [Theory]
    [InlineData("12,2", "crown", "12,1-15,1 15,1-15,2 15,2-16,2")]
    [InlineData("19,2", "heart", "19,3-20,3 20,3-20,4 20,4-23,4")]
    public void Every_save_has_both_victory_and_prize_or_neither(string field, string prize, string moves)
    {
        using var child = new BeachPlayer(folder);
        var saves = new List<(bool IsWon, bool HasPrize)>();
        child.PlacePieceAt(field.Replace("2,2", "1,2").Replace("19,", "18,"));
        child.EnterBattle(field);
        var battle = child.Battle!;
        child.Game.Game.Services.Get<IDataStorageManager>().DataModelChanged += _ => saves.Add((battle.IsWon, child.Count(prize) == 1));
        child.PlayBattleMoves(moves);
        Assert.Contains((true, true), saves);
        Assert.All(saves, save => Assert.Equal(save.IsWon, save.HasPrize));
    }

    [Fact]
    public void Every_save_has_both_payment_and_purchase_or_neither()
    {
        using var child = new BeachPlayer(folder);
        var coins = child.Scene.All<BoardPieceItem>().Where(item => item.Item!.Name == "coin").ToArray();
        var (door, jail) = (child.Scene.All<BoardDoor>().First(one => one is not BoardJail), child.Scene.Find<BoardJail>()!);
        var saves = new HashSet<(int Coins, int Owned, bool Door, bool Jail, int Rooks)>();
        child.Game.Game.Services.Get<IDataStorageManager>().DataModelChanged +=
            _ => saves.Add((coins.Count(coin => coin.Picked), child.Count("coin"), door.Open, jail.Open, child.Count("rook")));
        child.PlacePieceAt("18,9");
        child.Walk("17,9 16,8 15,7 15,8 15,9 14,9 13,9 12,8 12,9 11,9 10,9");
        Assert.Contains(saves, save => save.Jail);
        Assert.All(saves, save => Assert.Equal(
            (save.Coins - (save.Door ? 3 : 0) - (save.Jail ? 2 : 0), save.Jail ? 1 : 0), (save.Owned, save.Rooks)));
    }

    [Fact]
    public void Capturing_opponent_king_earns_crown()
    {
        using var child = new BeachPlayer(folder);
        child.PlacePieceAt("11,2");
        child.EnterBattle("12,2");
        var king = child.Battle!.GetSide(player: false).Single(piece => piece.PieceName == "k");
        child.Game.RunOnMainThread(() =>
        {
            king.Cell = BeachPlayer.At("12,3");
            king.UpdatePositionFromCell();
        });
        child.PlayBattleMoves("12,1-12,3");
        child.CloseCelebration();
        Assert.Equal(1, child.Count("crown"));
        child.Game.ExpectNoFailures();
    }

    [Fact]
    public void Coin_left_after_won_battle_is_kept_until_collected()
    {
        using (var child = new BeachPlayer(folder))
        {
            child.PlacePieceAt("11,2");
            child.EnterBattle("12,2");
            child.PlayBattleMoves("12,1-15,1 15,1-15,2 15,2-16,2");
            child.Game.Until(() => child.World.PlayerTurn);
        }
        for (var coins = 0; coins < 2; coins++)
        {
            using var again = new BeachPlayer(folder);
            if (coins == 0) Assert.Equal(BeachPlayer.At("16,2"), again.PlayerPiece.Cell);
            var left = again.Scene.All<BoardPieceItem>().Where(item => item.GameObject.Find<Saver>() is null).ToArray();
            Assert.Equal(1 - coins, left.Length);
            if (left is [var coin])
            {
                var place = Cell.At(coin.GameObject.WorldPosition);
                for (var steps = 0; steps < 9 && again.PlayerPiece.Cell != place; steps++) again.Step(place);
            }
            Assert.Equal(1, again.Count("coin"));
            again.Game.ExpectNoFailures();
        }
    }

    private JToken ReadStatus()
    {
        var file = JObject.Parse(File.ReadAllText(Path.Combine(folder, "data", "profile_auto.json")));
        return file["dataValues"]![file["dataKeys"]!.Select(key => (string?)key).ToList().IndexOf("Status")]!;
    }
}
