using System.Diagnostics;
using Pawnhollow.Content;
using Pawnhollow.Framework;

namespace Pawnhollow.Benchmarks;

/// <summary>Frame time during a whole battle, including markers and the opponent's search.</summary>
public static class BattleBenchmarks
{
    private const int Turns = 30;

    /// <summary>
    /// Returns the longest frame of a turn, from one tap to the next, as the median of all turns: single frames are slowed down by other
    /// processes.
    /// </summary>
    [Measured("Longest frame of a battle's turn, 32 pieces", 10)]
    public static double LongestFrame()
    {
        using var game = new BenchmarkGame(Languages.Install, game => ChessPieceBodies.AddTo(game.Content),
            game => BoardRules.AddTo(game.Content), game => game.Services.Bind<AudioSystem>(), game => BattleBanner.Install(game.Services), InstallPieces);
        var board = Build(game.Game);
        var rules = board.GameObject.FindBelow<BattleRuler>()!;
        game.Game.InMainThread(() => board.Controller!.LaunchSession());
        var random = new Random(1);
        var turns = new List<double>();
        double longest = 0;
        for (var turn = 0; turn < Turns; turn++)
        {
            while (!rules.PlayerTurn) Step();
            turns.Add(longest);
            longest = 0;
            var moves = rules.GetSide(player: true)
                .SelectMany(piece => piece.ComputeMoves(board).Select(to => (From: piece.Cell, To: to))).ToArray();
            var (from, to) = moves[random.Next(moves.Length)];
            Tap(from);
            Tap(to);
        }
        return turns.Order().ElementAt(Turns / 2);

        void Tap(Cell cell)
        {
            game.Game.InMainThread(() => board.Touch(cell.Centre));
            for (var i = 0; i < 5; i++) Step();
        }

        void Step()
        {
            var watch = Stopwatch.StartNew();
            game.Game.Step(1.0 / 60);
            longest = Math.Max(longest, watch.Elapsed.TotalMilliseconds);
        }
    }

    private static Board Build(Game game)
    {
        var legend = new BoardLegend().Ground('.');
        foreach (var piece in ChessPieces.White) legend.Object(piece.PieceName[0], $"white {piece.PieceName}");
        foreach (var piece in ChessPieces.Black) legend.Object(char.ToUpperInvariant(piece.PieceName[0]), $"black {piece.PieceName}");
        const string Drawing = "rnbqkbnr\npppppppp\n........\n........\n........\n........\nPPPPPPPP\nRNBQKBNR";
        var definition = legend.Read("Field", Drawing) with { Rules = "Battle" };
        game.InMainThread(() =>
        {
            game.Scenes.PersistentScene.Add(game.Services.Get<BattleViewSystem>().GameObject);
            game.Scenes.PersistentScene.Add(BoardBuilder.Build(game.Content, definition)[0]);
        });
        return game.Scenes.PersistentScene.Find<Board>()!;
    }

    private static void InstallPieces(Game game)
    {
        foreach (var config in ChessPieces.White.Concat(ChessPieces.Black))
            game.Content.Add<ObjectTemplate>($"{config.Team} {config.PieceName}", _ => Make(config));
    }

    private static GameObject Make(BoardPieceConfig config)
    {
        var piece = new BoardPiece();
        var gameObject = new GameObject("Piece", piece);
        piece.Configure(config);
        return gameObject;
    }
}
