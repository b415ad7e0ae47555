using Pawnhollow.Content;
using Pawnhollow.Galleries;

namespace Pawnhollow.Tests;

/// <summary>Random taps on boards with all kinds of pieces never block the game.</summary>
public sealed class RandomBattlesTests
{
    [Fact]
    public void Random_taps_never_block_battles() => LongTests.PlayAll(LongTests.IsWanted ? 100 : 3, Play);

    private static void Play(int seed)
    {
        var random = new Random(seed);
        using var game = new TestGame(AllContent.Install);
        var scene = game.Load(seed % 3 == 2 ? new FirstPromotion() : new FirstBattles());
        var world = scene.Find<LeaderModeRules>()!;
        var battles = scene.All<BattleRuler>().ToArray();
        for (var tap = 0; tap < 200; tap++)
        {
            if (random.Next(3) > 0 && Array.Find(battles, CanMove) is { } battle) Move(game, battle, random);
            else game.Tap(random.Next(60) == 0
                ? game.Game.Display.Size.Width * new System.Numerics.Vector2(0.05f, 0.05f)
                : new(random.Next(250, 1030), random.Next(80, 650)));
            game.Step(random.Next(1, 60));
        }
        try
        {
            game.Until(() => world.PlayerTurn && IsPlaying(world.GameObject) || battles.Any(CanMove), 30);
            game.ExpectNoFailures();
        }
        catch (Exception exception)
        {
            throw new InvalidOperationException($"Seed {seed}: {exception.Message}", exception);
        }
    }

    private static bool CanMove(BattleRuler battle) => battle.PlayerTurn && IsPlaying(battle.GameObject);

    private static bool IsPlaying(GameObject rules) => rules.FindAbove<BoardController>()!.CurrentState == BoardController.State.Playing;

    /// <summary>Makes a random move, a capture if possible.</summary>
    private static void Move(TestGame game, BattleRuler battle, Random random)
    {
        var board = battle.BattleBoard;
        var moves = battle.GetSide(player: true)
            .SelectMany(piece => piece.ComputeMoves(board).Select(to => (From: piece.Cell, To: to))).ToArray();
        var captures = moves.Where(move => board.GetPiece(move.To, type: BoardPieceType.Chess) is not null).ToArray();
        if (captures.Length > 0) moves = captures;
        if (moves.Length == 0) return;
        var (from, to) = moves[random.Next(moves.Length)];
        game.Tap(from);
        game.Step(3);
        game.Tap(to);
    }
}
