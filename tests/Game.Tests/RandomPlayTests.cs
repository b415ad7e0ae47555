namespace Pawnhollow.Tests;

/// <summary>Random taps at any time never block the game or cause an error.</summary>
public sealed class RandomPlayTests
{
    private const string World = ".....o.../.^v...k../K.......x/..r....../....n..../.o...p...";

    [Fact]
    public void Random_taps_never_block_game() => LongTests.PlayAll(LongTests.IsWanted ? 500 : 10, Play);

    private static void Play(int seed)
    {
        var random = new Random(seed);
        using var game = new BoardGame(BoardGame.Read(World, "World").With(
            BoardGame.Read(".R.p#/^M.kC/..#.#", "Battle", "Arena", new Cell(9, 3)),
            BoardGame.Read(".....h/R.x.../M...x.", "Hunt", "Grass", new Cell(9, 0))));
        Teach(game);
        for (var tap = 0; tap < 300; tap++)
        {
            switch (random.Next(40))
            {
                case 0: game.Game.RunOnMainThread(() => game.Scene.All<BattleRuler>().ElementAt(random.Next(2)).Leave()); break;
                case 1 when Leader(game).PlayerTurn:
                    game.Game.RunOnMainThread(() => game.Board.Controller!.Switcher.SwitchPiece("kqrbn"[random.Next(5)].ToString()));
                    break;
                case < 20 when FindMove(game, random) is { } move: Play(game, move); break;
                default: game.Tap(random.Next(-1, 16), random.Next(-1, 7)); break;
            }
            game.Game.Step(random.Next(1, 40));
        }
        try
        {
            game.Game.Until(() => MayPlay(game), 60);
            game.Game.ExpectNoFailures();
        }
        catch (Exception exception)
        {
            throw new InvalidOperationException($"Seed {seed}: {exception.Message}", exception);
        }
    }

    /// <summary>In a battle: a random capture, or any random move if there is none.</summary>
    private static (Cell From, Cell To)? FindMove(BoardGame game, Random random)
    {
        var battle = game.Scene.All<BattleRuler>()
            .FirstOrDefault(one => one.PlayerTurn && one.BattleBoard.Controller!.CurrentState == BoardController.State.Playing);
        if (battle is null) return null;
        var moves = battle.GetSide(player: true)
            .SelectMany(piece => piece.ComputeMoves(battle.BattleBoard).Select(to => (piece.Cell, to))).ToArray();
        var captures = moves.Where(move => battle.BattleBoard.GetPiece(move.to, type: BoardPieceType.Chess) is not null).ToArray();
        if (captures.Length > 0) moves = captures;
        return moves.Length == 0 ? null : moves[random.Next(moves.Length)];
    }

    private static void Play(BoardGame game, (Cell From, Cell To) move)
    {
        game.Tap(move.From.X, move.From.Y);
        game.Game.Step(3);
        game.Tap(move.To.X, move.To.Y);
    }

    private static LeaderModeRules Leader(BoardGame game) => game.Board.GameObject.FindBelow<LeaderModeRules>()!;

    /// <summary>
    /// Whether exactly one board is active, it is the player's turn there, and the player's piece is visible and in its place.
    /// </summary>
    private static bool MayPlay(BoardGame game)
    {
        var playing = game.Scene.All<BoardController>()
            .Where(one => one is { CurrentState: BoardController.State.Playing, Enabled: true }).ToArray();
        if (playing.Length != 1 || playing[0].Moves.Count > 0) return false;
        if (playing[0].Board != game.Board) return playing[0].GameObject.FindBelow<BattleRuler>()!.PlayerTurn;
        return Leader(game).PlayerTurn && game.PlayerPiece is { IsAwake: true } leader && game.Board.ContainsPiece(leader)
            && leader.GameObject.Scale == System.Numerics.Vector2.One && leader.GameObject.WorldPosition == leader.Cell.Centre;
    }

    private static void Teach(BoardGame game)
    {
        foreach (var piece in game.Board.Pieces.Where(piece => piece.Team == "white").ToArray())
        {
            game.AddBehaviors(piece, piece.PieceName switch
            {
                "r" => [new BehaviorAggressive()],
                "k" => [new BehaviorPath { Path = [new(6, 5), new(7, 5), new(7, 4), new(6, 4)] }],
                _ => [new BehaviorAggressive(), new BehaviorRandomMove()],
            });
        }
    }
}
