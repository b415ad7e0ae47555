/*
 * Checks what Board keeps up to date from move to move: the Zobrist key, repetitions, mating
 * material and a forced end state. Random games compare the updated key with one calculated
 * afresh, and each undone move with a description taken before it. The other tests play fixed
 * moves from a given position. Moves must be undone in reverse order and with the same inSearch as
 * they were made.
 */
using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

public sealed class BoardTests
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Board_updates_zobrist_key_and_undoes_moves_correctly(bool inSearch)
    {
        // The fixed seed gives the same games in each run, so a failure can be repeated.
        var random = new Random(7);
        var generator = new MoveGenerator();
        foreach (var start in new[] { FenUtility.StartPosition, Positions.Busy })
        {
            for (var game = 0; game < 20; game++)
            {
                var board = Positions.Load(start);
                var played = new Stack<(Move Move, string Before)>();
                // A game ends after 150 moves, or earlier if the side to move has none, which
                // means mate or stalemate.
                while (played.Count < 150 && generator.GenerateMoves(board) is { Length: > 0 } moves)
                {
                    var move = moves[random.Next(moves.Length)];
                    played.Push((move, board.Describe()));
                    board.MakeMove(move, inSearch);
                    Assert.Equal(Zobrist.CalculateZobristKey(board), board.CurrentGameState.ZobristKey);
                    // Moves tried in a search must not enter the record of the game, while played
                    // ones add one entry each.
                    Assert.Equal(inSearch ? 0 : played.Count, board.AllGameMoves.Count);
                }
                while (played.TryPop(out var last))
                {
                    board.UnmakeMove(last.Move, inSearch);
                    Assert.Equal(last.Before, board.Describe());
                }
            }
        }
    }

    [Fact]
    public void Repetitions_counts_earlier_occurrences_of_position()
    {
        var board = Positions.Load(FenUtility.StartPosition);
        string[] thereAndBack = ["g1f3", "g8f6", "f3g1", "f6g8"];
        board.Play(thereAndBack);
        // Four half-moves lead back to the start, which has then occurred once before. After eight
        // it has occurred twice before.
        Assert.Equal(1, board.Repetitions);
        board.Play(thereAndBack);
        Assert.Equal(2, board.Repetitions);

        board.Play("e2e4", "e7e5");
        Assert.Equal(0, board.Repetitions);
        board.Play("e1e2", "g8f6", "e2e1", "f6g8");
        Assert.Equal(0, board.Repetitions); // Same placement, but White has lost the right to castle.
    }

    /// <summary>
    /// A pawn makes a double step, then both sides move away and back. The placement recurs, but
    /// without the chance to capture en passant. It counts as a repetition only if that capture was
    /// never legal. In the fourth row, the pawn on e5 would open the file between the rook on e8
    /// and its king. In the last one, the capture removes both pawns between the king on a5 and the
    /// rook on h5.
    /// </summary>
    [Theory]
    [InlineData("nobody stands beside it", "4k3/3p4/8/8/8/8/8/4K3 b - - 0 1", "d7d5 e1d1 e8f8 d1e1 f8e8", 1)]
    [InlineData("white may take it", "4k3/3p4/8/4P3/8/8/8/4K3 b - - 0 1", "d7d5 e1d1 e8f8 d1e1 f8e8", 0)]
    [InlineData("black may take it", "4k3/8/8/8/3p4/8/4P3/4K3 w - - 0 1", "e2e4 e8f8 e1d1 f8e8 d1e1", 0)]
    [InlineData("who stands beside it shields the king", "k3r3/3p4/8/4P3/8/8/8/4K3 b - - 0 1", "d7d5 e1d1 a8b8 d1e1 b8a8", 1)]
    [InlineData("both together shield the king", "4k3/3p4/8/K3P2r/8/8/8/8 b - - 0 1", "d7d5 a5b4 e8f8 b4a5 f8e8", 1)]
    public void Repetitions_ignore_en_passant_square_without_legal_capture(string what, string fen, string moves, int expected)
    {
        var board = Positions.Load(fen);
        board.Play(moves.Split(' '));
        Assert.True(expected == board.Repetitions, what);
    }

    [Theory]
    [InlineData("a capture leaves a knight", "8/8/8/8/1n6/8/2P5/k2K4 b - - 0 1", "b4c2", true)]
    [InlineData("the rook is taken and a knight is left", "8/8/8/8/8/2k5/r7/2NK4 w - - 0 1", "c1a2", true)]
    [InlineData("two knights could still mate", "8/8/8/8/8/2k5/r7/N1NK4 w - - 0 1", "c1a2", false)]
    public void HasInsufficientMatingMaterial_is_updated_by_capture(string what, string fen, string move, bool expected)
    {
        var board = Positions.Load(fen);
        var played = MoveUtility.MoveFromName(move, board);
        board.MakeMove(played, inSearch: true);
        Assert.True(expected == board.HasInsufficientMatingMaterial, what);
        board.UnmakeMove(played, inSearch: true);
        // Taking the move back must also bring back the captured piece, with which mate is
        // possible again.
        Assert.False(board.HasInsufficientMatingMaterial);
    }

    [Fact]
    public void ForceEndState_sets_check_and_side_to_move()
    {
        var board = Positions.Load(FenUtility.StartPosition);
        // The start position has no check and White to move, so both values asserted next can only
        // come from this call. Loading a position clears them again.
        board.ForceEndState(isInCheck: true, isWhiteToMove: false);
        Assert.True(board.IsInCheck());
        Assert.False(board.IsWhiteToMove);

        board.LoadPosition(FenUtility.StartPosition);
        Assert.False(board.IsInCheck());
        Assert.True(board.IsWhiteToMove);
    }
}
