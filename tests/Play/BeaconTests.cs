using System.Numerics;
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>The optional arrow that points at the next goal.</summary>
[SlowTest]
public sealed class BeaconTests
{
    [Fact]
    public void Help_button_shows_arrow_and_is_kept_after_restart()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        using (var child = new BeachPlayer(folder))
        {
            child.PlacePieceAt("9,16");
            child.Game.Wait(1);
            Assert.Empty(Beacons(child).Beacons);
            child.Game.Tap("help");
            child.Game.Wait(1.5);
            child.Game.SavePicture("beacon-1");
            var goal = Marker(child).Goal!.Value;
            Assert.True(child.Scene.Find<BoardSequence>()!.IsEntryOfNextBoard(goal), $"The arrow stands at {goal}.");
            child.Game.WaitForExternal(() => Beacons(child).Beacons.Any());
            Assert.Single(Beacons(child).Beacons);
            child.Game.ExpectNoFailures();
        }
        using (var child = new BeachPlayer(folder))
        {
            child.Game.Wait(1);
            child.Game.WaitForExternal(() => Beacons(child).Beacons.Any());
            Assert.Single(Beacons(child).Beacons);
            child.Game.Tap("help");
            child.Game.Wait(1);
            Assert.Empty(Beacons(child).Beacons);
            child.Game.ExpectNoFailures();
        }
        Directory.Delete(folder, true);
    }

    [Fact]
    public void Arrow_is_hidden_while_hand_gives_hint()
    {
        using var child = new BeachPlayer();
        child.PlacePieceAt("9,16");
        child.Game.Tap("help");
        var hint = child.Scene.Find<IdleHint>()!;
        var wasPointing = false;
        for (var frame = 0; frame < 60 * 16; frame++)
        {
            child.Game.Step();
            if (hint.IsPointing && wasPointing) Assert.Empty(Beacons(child).Beacons);
            wasPointing = hint.IsPointing;
        }
        child.Game.Until(() => hint.IsPointing);
        child.Game.Wait(0.8);
        child.Game.SavePicture("beacon-hand");
        child.Game.Until(() => !hint.IsPointing);
        child.Game.Wait(0.1);
        Assert.Single(Beacons(child).Beacons);
        child.Game.ExpectNoFailures();
    }

    /// <summary>At every window size either the arrow or the compass is visible, covers no control, and agrees with the hand.</summary>
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(720, 1280)]
    public void Arrow_or_compass_is_visible_and_agrees_with_hand(int width, int height)
    {
        foreach (var book in ChapterTestData.Story)
        {
            using var child = book.Open();
            var game = child.Game;
            game.RunOnMainThread(() =>
            {
                foreach (var piece in ChessPieces.Kinds.Values.Where(piece => child.Count(piece) == 0))
                    child.Inventory.AddItem(game.Game.Content.Get<Item>(piece), 1);
            });
            game.Game.Display.Resize(width, height);
            game.Wait(1);
            game.Tap("help");
            foreach (var start in book.BoardStarts.Split(' '))
            {
                child.PlacePieceAt(start);
                game.RunOnMainThread(child.World.RefreshMoveMarkers);
                var lessons = child.Scene.Find<TutorialManager>()!;
                game.RunOnMainThread(() =>
                {
                    if (lessons.CurrentTuto is { } lesson) lessons.AbortTuto(lesson);
                });
                game.Wait(1);
                game.Until(() => !child.Scene.Find<IdleHint>()!.IsPointing);
                game.Wait(0.5);
                var where = $"{book.Chapter}, from {start}, in {width} x {height}";
                var stops = child.Scene.Find<HintFinder>()!.FindPath();
                Assert.True(Marker(child).Goal == stops[^1], $"The arrow means {Marker(child).Goal}, the hand {string.Join(' ', stops)}: {where}.");
                var compass = child.Scene.Find<BeaconCompassRenderer>()!;
                var sign = compass.Visible ? compass.GameObject : child.Scene.Find<BoardBeaconRenderer>()!.GameObject;
                Assert.True(IsFree(game, sign.WorldPosition), $"{sign.Name} can't be seen: {where}.");
            }
            game.ExpectNoFailures();
        }
    }

    [Fact]
    public void Arrow_marks_gate_that_opens_beside_waiting_piece()
    {
        using var child = ChapterTestData.Meadow.Open();
        child.Game.Tap("help");
        child.PlacePieceAt("30,3");
        child.Step("31,3");
        var gate = child.Scene.All<StoryGate>().Single(gate => !gate.IsOpen);
        child.Game.Until(() => child.IsSheetOpen, 15);
        child.CloseCelebration();
        child.Game.Until(() => gate.IsOpen, 5);
        child.Game.Wait(1);
        Assert.Equal(gate.GameObject.Get<BoardPiece>().Cell, Marker(child).Goal);
        child.Game.ExpectNoFailures();
    }

    /// <summary>The rabbit opens the gate after a while. Nothing may lead the player away meanwhile, even after repeated knocks.</summary>
    [Fact]
    public void Arrow_and_hand_are_hidden_until_last_gate_opens()
    {
        using var child = new BeachPlayer();
        child.Game.Tap("help");
        child.PlacePieceAt("18,2");
        BeachPlayer.Boards[^1](child);
        var (gate, hint) = (child.Scene.Find<KnockingGate>()!, child.Scene.Find<IdleHint>()!);
        child.Game.Until(() => child.IsSheetOpen);
        child.CloseCelebration();
        for (var knock = 0; knock < 4; knock++) child.Game.Tap("Gate");
        while (!gate.IsOpen)
        {
            child.Game.Wait(0.1);
            if (!gate.IsOpen) Assert.Equal((null, false), (Marker(child).Goal, hint.IsPointing));
        }
        child.Game.ExpectNoFailures();
    }

    /// <summary>The gate has three cells beside it. While the player watches from one of them, nothing may lead to another.</summary>
    [Fact]
    public void Arrow_and_hand_are_hidden_until_villain_has_sneezed()
    {
        using var child = ChapterTestData.Meadow.Open();
        child.Game.Tap("help");
        child.PlacePieceAt("30,3");
        child.Step("31,3");
        var (gate, hints) = (child.Scene.Find<SneezingGate>()!, child.Scene.Find<HintFinder>()!);
        child.Game.Wait(0.5);
        for (; !gate.IsReached; child.Game.Wait(0.1)) Assert.Equal((null, null), (Marker(child).Goal, hints.FindNextTouch()));
        child.Game.ExpectNoFailures();
    }

    /// <summary>A coin still lies there. After the celebration, nothing may lead the player to it while the gate opens.</summary>
    [Fact]
    public void Arrow_and_hand_are_hidden_until_gate_of_snow_opens()
    {
        using var child = new SnowPlayer();
        child.Game.Tap("help");
        child.PlacePieceAt("31,19");
        child.Step("31,18");
        var (gate, hints) = (child.Scene.Find<UnlockedGate>()!, child.Scene.Find<HintFinder>()!);
        child.Game.Until(() => child.IsSheetOpen);
        child.CloseCelebration();
        Assert.False(gate.IsOpen);
        for (; !gate.IsOpen; child.Game.Wait(0.1)) Assert.Equal((null, null), (Marker(child).Goal, hints.FindNextTouch()));
        child.Game.ExpectNoFailures();
    }

    /// <summary>The king needs the knight to leave the garden. A coin lies in the opposite direction.</summary>
    [Fact]
    public void Arrow_leads_on_while_new_friend_flies_to_piece_bar()
    {
        using var child = ChapterTestData.Meadow.Open();
        child.Game.Tap("help");
        child.PlacePieceAt("6,21");
        child.Step(child.Scene.Find<BreakfastGuest>()!.Path[0]);
        child.Game.Wait(0.5);
        Assert.False(child.Scene.Find<ChessPieceMenuView>()!.GetChessPieceView("n")!.Visible);
        Assert.Equal(ChapterDriver.ParseCell("11,20", 24), Marker(child).Goal);
        child.Game.ExpectNoFailures();
    }

    /// <summary>The next board is outdoors. From inside the igloo, a compass to it would point at a wall.</summary>
    [Fact]
    public void Arrow_in_igloo_marks_door_that_leads_on()
    {
        using var child = new SnowPlayer();
        child.PlacePieceAt("10,14");
        child.Game.Tap("help");
        child.UsePassage("9,14", "47,6");
        child.Walk("46,7");
        child.Game.Until(() => !child.Scene.Find<IdleHint>()!.IsPointing && Marker(child).Goal is not null);
        Assert.Equal(SnowPlayer.At("39,6"), Marker(child).Goal);
        Assert.False(child.Scene.Find<BeaconCompassRenderer>()!.Visible);
        child.Game.SavePicture("beacon-igloo");
        child.Game.ExpectNoFailures();
    }

    /// <summary>
    /// An impatient player taps the arrow again and again. A piece that can't reach it alone must not run in circles over the board behind it,
    /// but wait until the hand shows how to go on.
    /// </summary>
    [Theory]
    [InlineData(nameof(MeadowChapter), "11,21", "knight")]
    [InlineData(nameof(CastleChapter), "2,7", "bishop")]
    public void Taps_on_arrow_never_lead_back_to_former_board(string chapter, string start, string piece)
    {
        using var child = ChapterTestData.All[chapter].Open();
        child.Game.RunOnMainThread(() => child.Inventory.AddItem(child.Game.Game.Content.Get<Item>(piece), 1));
        child.PlacePieceAt(start);
        child.SwitchPiece(ChessPieces.Kinds.Single(kind => kind.Value == piece).Key);
        child.Game.Tap("help");
        var boards = child.Scene.Find<BoardSequence>()!;
        var first = boards.CurrentIndex;
        for (var taps = 0; taps < 4; taps++)
        {
            child.Game.Wait(1);
            child.Step(Marker(child).Goal!.Value);
            Assert.True(boards.CurrentIndex >= first, $"The piece went back to {child.NameOf(child.PlayerPiece.Cell)}.");
        }
        child.Game.ExpectNoFailures();
    }

    /// <summary>
    /// The hand has shown a step that leads away from the arrow, to the cell where the queen can go on. A player who taps the arrow again must not
    /// lose that step each time.
    /// </summary>
    [Fact]
    public void Tap_on_arrow_does_not_undo_step_shown_by_hand()
    {
        using var child = ChapterTestData.Castle.Open();
        child.PlacePieceAt("28,6");
        child.SwitchPiece("r");
        child.Game.Tap("help");
        child.Game.Until(() => child.Scene.Find<IdleHint>()!.IsPointing);
        child.Walk("28,3");
        child.Game.Wait(1);
        child.TryBlockedMove(child.NameOf(Marker(child).Goal!.Value));
        child.Game.ExpectNoFailures();
    }

    /// <summary>The arrow is above the cell that it marks. A child taps the picture, and the piece must not walk to the cell behind it.</summary>
    [Theory]
    [InlineData("20,4")]
    [InlineData("21,3")]
    public void Tap_on_picture_of_arrow_makes_step_of_hand(string start)
    {
        using var child = new SnowPlayer();
        child.PlacePieceAt(start);
        child.Game.Tap("help");
        child.Game.Wait(1.5);
        var step = child.Scene.Find<HintFinder>()!.FindNextCell();
        child.Game.TapWorld(child.Scene.Find<BoardBeaconRenderer>()!.Root.ToWorld(new Vector2(0, 0.45f)));
        child.Game.Wait(2);
        Assert.Equal(step, child.PlayerPiece.Cell);
        child.Game.ExpectNoFailures();
    }

    /// <summary>Many children tap everything twice. The second tap must not lead past the goal.</summary>
    [Fact]
    public void Double_tap_on_arrow_moves_piece_only_to_goal()
    {
        using var child = new BeachPlayer();
        child.PlacePieceAt("22,16");
        child.Game.Tap("help");
        child.Game.Wait(1.5);
        var goal = Marker(child).Goal!.Value;
        child.Game.Tap(goal);
        child.Game.Wait(0.25);
        child.Game.Tap(goal);
        child.Game.Wait(3);
        Assert.Equal(goal, child.PlayerPiece.Cell);
        child.Game.ExpectNoFailures();
    }

    /// <summary>The knight and the mouse move on with each step of the king. An arrow on their former cell would make the king run in circles.</summary>
    [Theory]
    [InlineData(nameof(MeadowChapter), "1,21", "knight", 1, 1)]
    [InlineData(nameof(CastleChapter), "14,3", "key", 0.5, 2.5)]
    public void Player_who_taps_arrow_catches_creature(string chapter, string start, string item, double pause, double nextPause)
    {
        using var child = ChapterTestData.All[chapter].Open();
        child.Game.Tap("help");
        child.PlacePieceAt(start);
        for (var taps = 0; child.Count(item) == 0; taps++)
        {
            Assert.InRange(taps, 0, 30);
            if (Marker(child).Goal is { } goal) child.Game.Tap(goal);
            child.Game.Wait(taps % 2 == 0 ? pause : nextPause);
        }
        child.Game.ExpectNoFailures();
    }

    /// <summary>
    /// The first battle always shows the arrow, because the player can't know the goal yet. Later ones show it only if help is switched
    /// on.
    /// </summary>
    [Fact]
    public void Battle_arrow_marks_crown_in_first_battle_or_with_help()
    {
        using var child = new BeachPlayer();
        var game = child.Game;
        child.PlacePieceAt("11,2");
        foreach (var (crowns, isWanted, isShown) in new[] { (0, false, true), (1, false, false), (1, true, true) })
        {
            if (crowns > child.Count("crown"))
            {
                game.RunOnMainThread(() => child.Inventory.AddItem(game.Game.Content.Get<Item>("crown"), 1));
                game.Until(() => child.IsSheetOpen);
                child.CloseCelebration();
            }
            if (isWanted) game.Tap("help");
            child.EnterBattle("12,2");
            game.Wait(1);
            game.SavePicture($"beacon-fight-{crowns}-{isWanted}");
            Assert.Equal(BeachPlayer.At("16,2"), Marker(child).Goal);
            Assert.Equal(isShown, Beacons(child).Beacons.Any());
            child.GiveUpBattle();
            game.Wait(1);
            Assert.Equal(isWanted, Beacons(child).Beacons.Any());
        }
        game.ExpectNoFailures();
    }

    /// <summary>The gate that this battle opens is behind the cell with the arrow, and must stay visible.</summary>
    [Fact]
    public void Battle_arrow_does_not_cover_gate_behind_its_cell()
    {
        using var child = ChapterTestData.Castle.Open();
        child.PlacePieceAt("18,22");
        child.EnterBattle("17,22");
        child.Game.Wait(1);
        var arrow = child.Scene.Find<BoardBeaconRenderer>()!.GameObject.WorldPosition;
        var gate = child.Scene.Find<GardenGate>()!.GameObject;
        Assert.Equal(ChapterDriver.ParseCell("15,21", 28), Marker(child).Goal);
        Assert.True(MathF.Abs(arrow.X - gate.WorldPosition.X) > 0.3f, $"The arrow at {arrow} covers the gate.");
    }

    /// <summary>
    /// The compass would cover the goods and point at nothing visible. After the shop it is active again, but hidden, because the goal is
    /// in view in the wider window.
    /// </summary>
    [Fact]
    public void Compass_is_hidden_while_shop_is_open()
    {
        using var child = ChapterTestData.Meadow.Open();
        var game = child.Game;
        game.Game.Display.Resize(720, 1280);
        child.PlacePieceAt("25,14");
        game.Tap("help");
        game.Wait(1);
        var compass = child.Scene.Find<BeaconCompassRenderer>()!;
        Assert.True(compass.Visible);
        game.Tap(child.PlayerPiece.Cell + new Cell(0, 1));
        game.Wait(2);
        game.SavePicture("beacon-shop");
        Assert.False(compass.IsActive);
        game.Game.Display.Resize(1280, 720);
        game.Tap("close");
        game.Wait(1);
        Assert.True(compass.IsActive);
        Assert.All(compass.GameObject.AllBelow<Visual>(), visual => Assert.Equal(0, visual.Opacity));
        game.ExpectNoFailures();
    }

    private static bool IsFree(TestGame game, Vector2 place)
    {
        var (point, window) = (game.Game.Display.Camera!.ToScreen(place), game.Game.Display.Size);
        return point.X > 0 && point.Y > 0 && point.X < window.Width && point.Y < window.Height
            && !game.Game.Scenes.All<Control>().Any(control => control is { IsActive: true, Opacity: > 0 }
                && Vector2.Distance(control.ScreenPosition, point) < 40);
    }

    private static BeaconSystem Beacons(ChapterDriver child) => child.Scene.Find<BeaconSystem>()!;

    private static ObjectiveMarker Marker(ChapterDriver child) => child.Scene.Find<ObjectiveMarker>()!;
}
