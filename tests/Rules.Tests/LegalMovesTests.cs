using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

/// <summary>
/// The rules of the boards and those of the chess engine are separate implementations. On real positions they must agree.
/// </summary>
public sealed class LegalMovesTests
{
    private static readonly MoveGenerator Generator = new();

    [Fact]
    public void PieceAnalysis_and_chess_engine_find_same_legal_moves()
    {
        var random = new Random(7);
        var chess = new ChessEngine.Board();
        var (positions, checks) = (0, 0);
        while (positions < 1000)
        {
            chess.LoadPosition(FenUtility.StartPosition);
            for (var ply = 0; ply < 120 && positions < 1000; ply++)
            {
                var moves = Generator.GenerateMoves(chess);
                if (moves.Length == 0) break;
                chess.MakeMove(moves[random.Next(moves.Length)], false);
                if (ply % 6 != random.Next(6)) continue;
                positions++;
                if (Compare(FenUtility.CurrentFen(chess))) checks++;
            }
        }
        Assert.True(checks > 20, $"Only {checks} positions had a check.");
    }

    /// <summary>Ignores castling and en passant, which the boards don't support. Returns whether the position is check.</summary>
    private static bool Compare(string fen)
    {
        var fields = fen.Split(' ');
        var chess = new ChessEngine.Board();
        chess.LoadPosition($"{fields[0]} {fields[1]} - - 0 1");
        var expected = Generator.GenerateMoves(chess).Select(move => (ToCell(move.StartSquare), ToCell(move.TargetSquare))).Distinct();

        var board = new BoardSimulator(Enumerable.Range(0, 64).Select(ToCell).ToHashSet(), Pieces(chess));
        var team = chess.IsWhiteToMove ? ChessPieces.BlackTeam : ChessPieces.WhiteTeam;
        var king = board.GetKing(team)!;
        var found = board.Pieces.Where(piece => piece.Team == team).ToArray()
            .SelectMany(piece => PieceAnalysis.ComputePieceState(piece, board, king).AvailableMoves.Select(to => (piece.Cell, to)));
        Assert.True(expected.ToHashSet().SetEquals(found), fen);

        var state = PieceAnalysis.ComputePieceState(king, board).State;
        Assert.Equal(chess.IsInCheck(), state != KingState.Safe);
        Assert.Equal(chess.IsInCheck() && !expected.Any(), state == KingState.CheckMate);
        return chess.IsInCheck();
    }

    /// <summary>The engine's white pieces move up, as the player's pieces do here.</summary>
    private static IEnumerable<BoardPieceSimulator> Pieces(ChessEngine.Board chess)
    {
        var pieces = new List<BoardPieceSimulator>();
        for (var square = 0; square < 64; square++)
        {
            var piece = chess.Square[square];
            if (piece == Piece.None) continue;
            var letter = ".PNBRQK"[Piece.PieceType(piece)];
            var cell = ToCell(square);
            var up = Piece.IsWhite(piece);
            pieces.Add(Drawing.Piece(up ? letter : char.ToLowerInvariant(letter), cell, cell.Y != (up ? 1 : 6)));
        }
        return pieces;
    }

    private static Cell ToCell(int square) => new(BoardHelper.FileIndex(square), BoardHelper.RankIndex(square));
}
