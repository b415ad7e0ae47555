using System.Numerics;
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>From wherever the player has got to, hints lead on: never into danger, to a closed door, or nowhere.</summary>
[SlowTest]
public sealed class HintTests
{
    [Theory]
    [MemberData(nameof(ChapterTestData.Names), MemberType = typeof(ChapterTestData))]
    public void Hint_is_visible_and_leads_on_from_any_reached_cell(string chapter)
    {
        var book = ChapterTestData.All[chapter];
        // A piece that is put on another board has no history there, so each start uses a new profile.
        foreach (var start in book.BoardStarts.Split(' '))
        {
            var random = new Random(LongTests.FirstSeed);
            using var child = book.Open();
            GiveAllPieces(child);
            child.PlacePieceAt(start);
            var turns = LongTests.IsWanted ? 300 : 20;
            for (var turn = 0; turn < turns; turn++) Play(child, random, $"{chapter}, from {start}, turn {turn}");
            child.Game.ExpectNoFailures();
        }
    }

    /// <summary>The last board of the snow has an urchin that changes with each move. A narrow window hides far cells that a rook could reach.</summary>
    [Theory]
    [InlineData(8, "14,21", "n", 1280, 720)]
    [InlineData(2, "12,4", "r", 960, 1080)]
    public void Hints_never_lead_to_and_fro_forever(int board, string start, string piece, int width, int height)
    {
        using var child = new ChapterDriver(nameof(BeachChapter), BeachPlayer.Rows);
        var game = child.Game;
        var (world, chunk) = game.Game.Services.Get<WorldSettings>().Find(nameof(SnowChapter))!.Value;
        game.RunOnMainThread(() => _ = game.Game.Services.Create<LevelSkip>().GoTo(world, chunk, board - 1));
        game.WaitForExternal(() => game.Game.Scenes.Active != child.Scene);
        child.ContinueInChapter(nameof(SnowChapter), ChapterTestData.All[nameof(SnowChapter)].Rows);
        game.Wait(1);
        game.Game.Display.Resize(width, height);
        child.CloseCelebration();
        child.PlacePieceAt(start);
        child.SwitchPiece(piece);
        var (finder, hint) = (child.Scene.Find<HintFinder>()!, child.Scene.Find<IdleHint>()!);
        var trail = new List<string>();
        while (trail.Count < 30 && !child.HasLeftChapter)
        {
            game.Until(() => child.HasLeftChapter || child.IsSheetOpen || hint.IsPointing, 30, "the hand");
            if (child.HasLeftChapter) break;
            if (child.IsSheetOpen) child.CloseCelebration();
            game.Wait(0.9);
            if (finder.FindNextTouch() is not { } touch) continue;
            if (child.Battle is null) trail.Add(child.PlayerPiece.PieceName + child.NameOf(child.PlayerPiece.Cell));
            game.TapWorld(touch);
            game.Wait(1);
        }
        Assert.All(trail.CountBy(stop => stop), stop => Assert.True(stop.Value < 5, $"The hints led over {string.Join(' ', trail)}."));
    }

    /// <summary>A child who can't plan a path taps the arrow again and again, or the compass, and the hand when it comes.</summary>
    [Theory]
    [MemberData(nameof(ChapterTestData.Names), MemberType = typeof(ChapterTestData))]
    public void Player_who_only_taps_arrow_and_hand_reaches_next_board(string chapter) =>
        LongTests.PlayAll(LongTests.IsWanted ? 200 : 12, seed => FollowArrow(ChapterTestData.All[chapter], new Random(seed), seed));

    /// <summary>Only one cell leads on from the first place. From the second one there is also a detour, which the hints must not take.</summary>
    [Theory]
    [InlineData("26,11", "26,10", "26,12")]
    [InlineData("22,8", "21,8", "23,8")]
    public void Hint_stays_after_player_ignored_it_repeatedly(string place, string next, string other)
    {
        using var child = new BeachPlayer();
        var finder = child.Scene.Find<HintFinder>()!;
        child.PlacePieceAt(place);
        for (var i = 0; i < 4; i++)
        {
            Assert.Equal(BeachPlayer.At(next), FindHint());
            child.Walk(other);
            FindHint();
            child.Walk(place);
        }

        Cell FindHint()
        {
            Vector2? hint = null;
            child.Game.Until(() => (hint = finder.FindNextTouch()) is not null);
            return Cell.At(hint!.Value);
        }
    }

    private static void FollowArrow(ChapterTestData book, Random random, int seed)
    {
        using var child = book.Open();
        var game = child.Game;
        var (width, height) = random.GetItems([(1280, 720), (960, 1080), (720, 1280), (720, 720)], 1)[0];
        game.Game.Display.Resize(width, height);
        GiveAllPieces(child);
        var starts = book.BoardStarts.Split(' ');
        var start = random.GetItems(starts, 1)[0];
        child.PlacePieceAt(start);
        // Keep the king on the first board: its lesson shows how he moves, and delays all hints until then.
        if (start != starts[0]) child.SwitchPiece(random.GetItems([.. ChessPieces.Kinds.Keys], 1)[0]);
        game.Tap("help");
        var (boards, finder, hint) = (child.Scene.Find<BoardSequence>()!, child.Scene.Find<HintFinder>()!, child.Scene.Find<IdleHint>()!);
        var (compass, first, trail) = (child.Scene.Find<BeaconCompass>()!, boards.CurrentIndex, new List<string>());
        while (!child.HasLeftChapter && child.Battle is null && boards.CurrentIndex <= first)
        {
            Assert.True(trail.Count < 80, $"Seed {seed}, {book.Chapter}, {width} x {height}: the arrow led over {string.Join(' ', trail)}.");
            trail.Add(child.PlayerPiece.PieceName + child.NameOf(child.PlayerPiece.Cell));
            if (child.IsSheetOpen) child.CloseCelebration();
            else if (hint.IsPointing && finder.FindNextTouch() is { } touch) game.TapWorld(touch);
            else if (compass.GameObject.Find<BeaconCompassRenderer>()!.Visible) game.TapWorld(compass.GameObject.WorldPosition);
            else if (child.Scene.Find<ObjectiveMarker>()!.Goal is { } goal) game.Tap(goal);
            game.Wait(0.8 + 1.6 * random.NextDouble());
        }
        game.ExpectNoFailures();
    }

    private static void GiveAllPieces(ChapterDriver child)
    {
        child.Game.RunOnMainThread(() =>
        {
            foreach (var piece in ChessPieces.Kinds.Values.Where(piece => child.Count(piece) == 0))
                child.Inventory.AddItem(child.Game.Game.Content.Get<Item>(piece), 1);
        });
        child.Game.Wait(1);
    }

    private static void Play(ChapterDriver child, Random random, string when)
    {
        var (game, finder) = (child.Game, child.Scene.Find<HintFinder>()!);
        child.CloseCelebration();
        Vector2? hint = null;
        // The longest time without a hint is at the last gate of the meadow, until the villain has sneezed.
        game.Until(() => (hint = finder.FindNextTouch()) is not null || child.IsSheetOpen, 10,
            $"a hint: {when}, at {child.NameOf(child.PlayerPiece.Cell)} as {child.PlayerPiece.PieceName}");
        if (hint is not { } place) return;
        var (cell, name) = (child.PlayerPiece.Cell, child.PlayerPiece.PieceName);
        Assert.True(game.Game.Display.Camera!.View.Contains(place.X, place.Y), $"What is shown can't be seen: {when}, at {child.NameOf(cell)} as {name}.");
        var seat = child.Scene.Find<ChessPieceMenuView>()!.ChessPieceViews.FirstOrDefault(seat => seat.Visible && seat.Face == place);
        var control = game.Game.Input.FindArea(game.Game.Display.Camera.ToScreen(place))?.GameObject.FindAbove<Canvas>();
        Assert.True(seat is not null || control is null, $"What is shown lies under a control: {when}, at {child.NameOf(cell)} as {name}.");
        if (random.Next(3) == 0 && !LeadsAway(child, Cell.At(place)))
        {
            if (seat is not null) child.SwitchPiece(seat.PieceId);
            else child.Step(Cell.At(place));
            Assert.False((child.PlayerPiece.Cell, child.PlayerPiece.PieceName) == (cell, name),
                $"Nothing came of {child.NameOf(Cell.At(place))}: {when}, at {child.NameOf(cell)} as {name}.");
            return;
        }
        // Only use the current and the next board: the boards behind count as never visited.
        var sequence = child.Scene.Find<BoardSequence>()!;
        var moves = child.PlayerPiece.ComputeMoves(child.Scene.Find<Board>()!)
            .Where(to => (sequence.CurrentCells.Contains(to) || sequence.NextCells.Contains(to)) && !LeadsAway(child, to)).ToArray();
        if (moves.Length == 0 || random.Next(6) == 0) child.SwitchPiece(ChessPieces.Kinds.Keys.ElementAt(random.Next(6)));
        else child.Step(random.GetItems(moves, 1)[0]);
    }

    /// <summary>Whether the cell starts a battle, enters a house or leaves the chapter.</summary>
    private static bool LeadsAway(ChapterDriver child, Cell cell) =>
        child.Scene.All<BattleRuler>(includeInactive: true).Any(battle => battle.BattleBoard.Navigation.Contains(cell))
        || child.Scene.All<BoardPieceInteractor>(includeInactive: true)
            .Any(gate => gate is BoardWorldTransitioner or BoardTransitioner or InteractorLaunchBattle && gate.BoardPiece?.Cell == cell);
}
