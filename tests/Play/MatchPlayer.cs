using System.Numerics;
using Pawnhollow.ChessEngine;
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Plays whole chess matches by taps alone, for one player or for two who share the screen.</summary>
public sealed class MatchPlayer : IDisposable
{
    public MatchPlayer(int width = 1280, int height = 720)
    {
        Game = new TestGame(AllContent.Install);
        Game.Game.Display.Resize(width, height);
        Game.Load("Versus");
        Game.Wait(1);
    }

    public TestGame Game { get; }

    public MultiplayerController Match => Find<MultiplayerController>();

    public MultiplayerBoard View => Find<MultiplayerBoard>();

    public MultiplayerSettings Settings => Game.Game.Scenes.Active!.Services.Get<MultiplayerSettings>();

    /// <summary>Chooses opponent and arena by taps and starts the match.</summary>
    public void Begin(string against = "friend", string arena = "arena-beach")
    {
        Game.Tap(arena);
        Game.Tap(against);
        Game.Wait(0.5);
        Game.Tap("start");
        UntilTurn();
    }

    /// <summary>Restarts from a position, as the debug menu can.</summary>
    public void BeginFrom(string fen)
    {
        Game.RunOnMainThread(() => Find<MultiplayerDebugSystem>().ForceRestartWithCustomState(fen));
        UntilTurn();
    }

    /// <summary>Makes moves such as e2e4 and e7e8=n by taps, each when its side is to move.</summary>
    public void Move(params string[] moves)
    {
        foreach (var move in moves)
        {
            UntilTurn();
            var played = Match.Board!.AllGameMoves.Count;
            Game.Tap(View.CellOf(BoardHelper.SquareIndexFromName(move)));
            Game.Tap(View.CellOf(BoardHelper.SquareIndexFromName(move.AsSpan(2))));
            if (move.Length > 4)
            {
                Game.Wait(0.5);
                Game.Tap(move[^1] switch { 'q' => "queen", 'r' => "rook", 'b' => "bishop", _ => "knight" });
            }
            Game.Until(() => Match.Board!.AllGameMoves.Count > played);
        }
    }

    public void UntilTurn() => Game.Until(() => Match is { IsPlaying: true, IsMoving: false }, within: 30);

    /// <summary>Asserts that the pieces on the board match the position in the rules.</summary>
    public void ExpectBoardShowsPosition()
    {
        var shown = View.Pieces.ToDictionary(piece => piece.Square, piece => piece.PieceType);
        var board = Match.Board!;
        for (var square = 0; square < 64; square++) Assert.Equal(board.Square[square], shown.GetValueOrDefault(square));
        // Selected pieces, and those that give checkmate, are larger.
        Assert.All(View.Pieces, piece => Assert.Equal(
            (View.CellOf(piece.Square).Centre, Vector2.One), (piece.GameObject.WorldPosition, piece.IsChosen ? Vector2.One : piece.GameObject.Scale)));
    }

    public void Dispose()
    {
        Game.ExpectNoFailures();
        Game.Dispose();
    }

    private T Find<T>() where T : Component => Game.Game.Scenes.Active!.Find<T>()!;
}
