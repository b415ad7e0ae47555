/*
 * Moves the player's piece with BoardPieceInteractorManager and collects in one list what the
 * objects on the way are told. Walkers connects the coins of the drawing to that list, and Place
 * adds further objects with their own names. Walk returns only when the whole walk has ended, so
 * the list can be compared directly afterwards.
 */
namespace Pawnhollow.Tests;

/// <summary>Which objects are notified of a piece that moves over the board, and in which order.</summary>
public sealed class WalkTests
{
    private readonly List<string> heard = [];

    [Fact]
    public void Walk_notifies_each_object_once_and_awaits_last_one()
    {
        // The gate is on the third cell, the mat on the last one, and the dog watches the second and third.
        using var game = Walkers("K.o.o/.....");
        Place(game, new Cell(0, 1), "start");
        Place(game, new Cell(2, 1), "gate", traversable: false);
        Place(game, new Cell(4, 1), "mat", traversable: false, lasts: 0.5);
        // Sensed cells are relative to the object: the dog on 1,0 watches 1,1 and 2,1, and the owl
        // on 3,0 watches 4,1.
        Place(game, new Cell(1, 0), "dog", sensed: [new(0, 1), new(1, 1)]);
        Place(game, new Cell(3, 0), "owl", sensed: [new(1, 1)]);
        Walk(game, new Cell(4, 1));
        // The path is 1,1 2,1 3,1 4,1. The dog hears "in" once for its two cells and "out" on 3,1.
        // The gate stays silent because it isn't traversable and the piece only passes it; the mat
        // isn't either, but the walk ends there. "mat done" comes half a second later, so the walk
        // must have awaited it.
        Assert.Equal(
            ["start exit", "dog in", "Coin enter", "dog out", "Coin exit", "owl in", "Coin enter", "mat enter", "mat done"], heard);
        Assert.Equal(new Cell(4, 1), game.PlayerPiece.Cell);
        game.Game.ExpectNoFailures();
    }

    /// <summary>
    /// The start is left out and the target included, so a path to the same cell is empty. A path
    /// that is not straight, such as 1,2, still gets one cell per row: 0,1 and then 1,2.
    /// </summary>
    [Theory]
    [InlineData(2, 2, "1,1 2,2")]
    [InlineData(1, 2, "0,1 1,2")]
    [InlineData(-3, 0, "-1,0 -2,0 -3,0")]
    [InlineData(0, 0, "")]
    public void CellsBetween_lists_all_cells_of_path(int x, int y, string expected) =>
        Assert.Equal(expected, string.Join(' ', BoardPieceInteractorManager.CellsBetween(default, new Cell(x, y))));

    [Fact]
    public void Walk_continues_when_object_fails_or_is_destroyed()
    {
        using var game = Walkers("K..");
        Place(game, new Cell(1, 0), "broken", act: _ => throw new InvalidOperationException("broken"));
        // This handler goes on after the destruction, and the walk has to wait for it: "gone" must
        // be the last entry. The only failure allowed is that of the broken object.
        Place(game, new Cell(2, 0), "vanishing", act: async who =>
        {
            who.GameObject.Destroy();
            await Seconds(0.1);
            heard.Add("gone");
        });
        Walk(game, new Cell(2, 0));
        Assert.Equal("gone", heard[^1]);
        Assert.Contains("broken", Assert.Single(game.Game.Failures));
    }

    private BoardGame Walkers(string drawing)
    {
        var game = new BoardGame(BoardGame.Read(drawing));
        // Runs before Place adds anything, so only the coins of the drawing get these handlers.
        foreach (var coin in game.Scene.All<BoardPieceInteractor>())
        {
            coin.Entered += _ => Hear("Coin enter");
            coin.Exited += _ => Hear("Coin exit");
        }
        return game;
    }

    private Task Hear(string what)
    {
        heard.Add(what);
        return Task.CompletedTask;
    }

    private void Place(BoardGame game, Cell cell, string name, bool traversable = true, double lasts = 0, Cell[]? sensed = null,
        Func<BoardPieceInteractor, Task>? act = null)
    {
        var interactor = new BoardPieceInteractor { RelativePositions = sensed ?? [] };
        var piece = new BoardPiece { Cell = cell, Walkable = true, Traversable = traversable, Type = BoardPieceType.Interactive };
        // A given act replaces the usual handler, so such an object notes no "enter" by itself.
        // With a duration of zero there is no "done" either.
        interactor.Entered += act ?? (async _ =>
        {
            heard.Add($"{name} enter");
            if (lasts == 0) return;
            await Seconds(lasts);
            heard.Add($"{name} done");
        });
        interactor.Exited += _ => Hear($"{name} exit");
        interactor.SensorEntered += _ => Hear($"{name} in");
        interactor.SensorExited += _ => Hear($"{name} out");
        game.Game.RunOnMainThread(() =>
        {
            game.Board.GameObject.Child("Layers")!.Add(new GameObject(name, piece, interactor) { Position = cell.Centre });
            game.Board.AddPiece(piece);
        });
    }

    /// <summary>
    /// Calls the manager directly instead of tapping, so neither a turn nor the rules of chess
    /// limit the path.
    /// </summary>
    private static void Walk(BoardGame game, Cell to) =>
        game.Game.RunToEnd(() => new BoardPieceInteractorManager(game.Board).WalkPiece(game.PlayerPiece, game.PlayerPiece.Cell, to));
}
