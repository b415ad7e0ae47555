using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

/// <summary>Plays random legal moves against the computer. The board always shows the real position.</summary>
public sealed class RandomMatchTests
{
    private readonly Random random = new(LongTests.FirstSeed + 1);

    [Theory]
    [InlineData("rival-pawn", false)]
    [InlineData("rival-king", true)]
    public void MultiplayerBoard_shows_position_after_random_moves(string rival, bool playsBlack)
    {
        using var player = new MatchPlayer();
        if (playsBlack)
        {
            player.Game.Tap("swap");
            player.Game.Wait(0.6);
        }
        player.Begin(rival, "arena-snow");
        for (var turn = 0; turn < (LongTests.IsWanted ? 200 : 40); turn++)
        {
            player.Game.Until(() => player.Match.Result is not null
                || !player.Match.IsMoving && player.Match.Board!.IsWhiteToMove != playsBlack, within: 30);
            player.ExpectBoardShowsPosition();
            if (player.Match.Result is not null) return;
            var moves = new MoveGenerator().GenerateMoves(player.Match.Board!);
            player.Move(moves[random.Next(moves.Length)].ToString());
        }
    }
}
