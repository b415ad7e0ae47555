using System.Diagnostics;
using Pawnhollow.Content;

namespace Pawnhollow.Benchmarks;

/// <summary>Cost of the board rules.</summary>
public static class BoardBenchmarks
{
    private const int Size = 20;
    private const int Turns = 100;

    /// <summary>Number of turns before the measurement, so that the JIT compiler has fully optimised the rules.</summary>
    private const int WarmUp = 500;

    /// <summary>
    /// Computes the player's moves and which of them are safe, and the turns of ten queens that look for a piece to capture and wander
    /// on.
    /// </summary>
    [Measured("A turn's rules, ten enemies on 20 x 20 cells", 5)]
    public static double Turn()
    {
        using var game = new BenchmarkGame();
        var (board, leader, enemies) = Build(game);
        double time = 0;
        for (var turn = 0; turn < WarmUp + Turns; turn++)
        {
            var watch = Stopwatch.StartNew();
            game.Game.InMainThread(() =>
            {
                ChessUtils.FindNearest(leader.ComputeMoves(board), leader.GameObject.WorldPosition);
                foreach (var enemy in enemies) _ = enemy.Behave(board);
            });
            if (turn >= WarmUp) time += watch.Elapsed.TotalMilliseconds;
            // Let the enemies finish their moves, as in play.
            game.Game.Step(1.0 / 60);
        }
        return time / Turns;
    }

    /// <summary>Computes the moves of both sides and the state of both kings, from the initial position of chess.</summary>
    [Measured("Analysis of a whole battle, 32 pieces", 10)]
    public static double Battle()
    {
        var cells = Enumerable.Range(0, 64).Select(index => new Cell(index % 8, index / 8)).ToHashSet();
        var pieces = ChessPieces.White.Concat(ChessPieces.Black)
            .SelectMany(config => Enumerable.Range(0, config.PieceName == "p" ? 8 : config.PieceName is "k" or "q" ? 1 : 2)
                .Select(_ => config))
            .Select((config, index) => new BoardPieceSimulator
            {
                PieceName = config.PieceName,
                Team = config.Team,
                MoveProviders = config.PieceName == "p"
                    ? [config.Team == ChessPieces.WhiteTeam ? ChessRules.PawnDown : ChessRules.PawnUp]
                    : config.MoveProviders,
                // Two rows for each team, with two rows between them.
                Cell = new Cell(index % 8, index < 16 ? 6 - index / 8 : 1 + (index - 16) / 8),
            }).ToArray();
        var board = new BoardSimulator(cells, pieces);
        double time = 0;
        for (var run = 0; run < WarmUp + Turns; run++)
        {
            var watch = Stopwatch.StartNew();
            foreach (var piece in pieces) PieceAnalysis.ComputePieceState(piece, board, board.GetKing(piece.Team));
            if (run >= WarmUp) time += watch.Elapsed.TotalMilliseconds;
        }
        return time / Turns;
    }

    private static (Board Board, BoardPiece Leader, BoardPiece[] Enemies) Build(BenchmarkGame game)
    {
        var legend = new BoardLegend().Ground('.').Object('K', "Leader").Object('q', "Queen");
        var rows = Enumerable.Range(0, Size).Select(y => string.Concat(Enumerable.Range(0, Size).Select(x =>
            (x, y) == (10, 10) ? 'K' : (x * 7 + y * 3) % 40 == 5 ? 'q' : '.')));
        var content = game.Game.Content;
        content.Add<ObjectTemplate>("Leader", _ => Piece(ChessPieceBodies.AddBody(ChessPieces.Leader[0]) with { MoveProviders = [Careful(ChessRules.King)] }));
        content.Add<ObjectTemplate>("Queen", _ => Piece(ChessPieceBodies.AddBody(ChessPieces.White[1]), new BehaviorAggressive(), new BehaviorRandomMove()));
        game.Game.InMainThread(() =>
        {
            foreach (var gameObject in BoardBuilder.Build(content, legend.Read("Field", string.Join('\n', rows))))
                game.Game.Scenes.PersistentScene.Add(gameObject);
        });
        var board = game.Game.Scenes.PersistentScene.Find<Board>()!;
        // The player's piece can't be captured, so it stays on its cell.
        var leader = board.Pieces.First(piece => piece.Team == ChessPieces.PlayerTeam);
        leader.Eatable = false;
        return (board, leader, [.. board.Pieces.Where(piece => piece != leader)]);
    }

    private static BoardPieceMoveProvider Careful(BoardPieceMoveProvider rule) =>
        new() { RelativesPositions = rule.RelativesPositions, RemoveWeakCell = true };

    private static GameObject Piece(BoardPieceConfig config, params BoardPieceBehavior[] behaviours)
    {
        var piece = new BoardPiece { Behaviors = new BoardPieceBehaviorController { SubBehaviors = [.. behaviours] } };
        var gameObject = new GameObject("Piece", [piece, .. behaviours]);
        piece.Configure(config);
        return gameObject;
    }
}
