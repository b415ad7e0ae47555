/*
 * Turns lines such as "100 e4 e5 Nf3" into book text that lists, for each position, the moves
 * played there and how often. WriteBook replays every line from the start position, and Read finds
 * the one legal move that fits each word. Counts are gathered over all lines first, so lines that
 * reach the same position share an entry. An unreadable or ambiguous word fails the calling test
 * through Assert.
 */
using System.Text;
using System.Text.RegularExpressions;
using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

/// <summary>Converts the list of openings from standard algebraic notation to the text of an opening book.</summary>
internal static partial class OpeningList
{
    public static string WriteBook(string list)
    {
        var timesPlayed = new Dictionary<string, Dictionary<string, int>>();
        // Lines that don't begin with a digit are skipped, which leaves room for headings and
        // empty lines.
        foreach (var line in list.Split('\n').Where(line => line.Length > 0 && char.IsDigit(line[0])))
        {
            var words = line.Split(' ');
            var board = new Board();
            board.LoadPosition(FenUtility.StartPosition);
            foreach (var word in words.Skip(1))
            {
                var move = Read(word, board, line);
                // A move marked "?" is played but not counted. The book then never suggests it,
                // yet still holds the answers to it.
                if (!word.EndsWith('?'))
                {
                    // The key is the position before the move, so this must happen before
                    // MakeMove. Without its move counters, the same position reached by different
                    // move orders gets the same key.
                    var position = OpeningBook.RemoveMoveCountersFromFen(FenUtility.CurrentFen(board));
                    if (!timesPlayed.TryGetValue(position, out var moves)) timesPlayed[position] = moves = [];
                    // Counts add up: e4 in a line played 100 times and in one played 30 times
                    // gives 130.
                    moves[move.ToString()] = moves.GetValueOrDefault(move.ToString()) + int.Parse(words[0]);
                }
                board.MakeMove(move, inSearch: false);
            }
        }

        var book = new StringBuilder("What the computer players know by heart, written from tests/ChessEngine.Tests/openings.txt.\n");
        foreach (var (position, moves) in timesPlayed)
        {
            book.Append($"pos {position}\n");
            foreach (var (name, times) in moves.OrderByDescending(move => move.Value)) book.Append($"{name} {times}\n");
        }
        return book.ToString();
    }

    private static Move Read(string word, Board board, string line)
    {
        var parts = Notation().Match(word);
        Assert.True(parts.Success, $"\"{word}\" is no move, in: {line}");
        Move[] fitting = [.. new MoveGenerator().GenerateMoves(board).Where(Fits)];
        // No fit means an illegal move, and several mean that the word needs a start file or rank,
        // as in Nbd2.
        Assert.True(fitting.Length == 1, $"\"{word}\" fits {fitting.Length} legal moves, in: {line}");
        return fitting[0];

        bool Fits(Move move)
        {
            if (parts.Groups["castle"].Success)
            {
                // Files count from 0, so the king lands on file 2 (c) when castling long and on
                // file 6 (g) when castling short.
                var file = parts.Groups["long"].Success ? 2 : 6;
                return move.MoveFlag == MoveFlag.Castle && BoardHelper.FileIndex(move.TargetSquare) == file;
            }

            var piece = parts.Groups["piece"].Value;
            // The target square of an en passant capture is empty, so the flag has to be checked
            // too.
            var takes = board.Square[move.TargetSquare] != Piece.None || move.MoveFlag == MoveFlag.EnPassantCapture;
            // The start hint may be a file, a rank, both or nothing: for Nbd2 it is "b", which b1
            // contains and f3 does not. The place of the letter in " PNBRQK" must equal the piece
            // type, so the order of that text matters.
            return BoardHelper.SquareNameFromIndex(move.TargetSquare) == parts.Groups["target"].Value
                && BoardHelper.SquareNameFromIndex(move.StartSquare).Contains(parts.Groups["from"].Value)
                && Piece.PieceType(board.Square[move.StartSquare]) == (piece.Length > 0 ? " PNBRQK".IndexOf(piece[0]) : Piece.Pawn)
                && takes == parts.Groups["takes"].Success;
        }
    }

    /// <summary>
    /// For "Nf3" the start part first takes "f3", then gives it back because the target needs it.
    /// Promotions and the mate sign "#" do not match.
    /// </summary>
    [GeneratedRegex(@"^((?<castle>O-O(?<long>-O)?)|(?<piece>[NBRQK])?(?<from>[a-h]?[1-8]?)(?<takes>x)?(?<target>[a-h][1-8]))\+?\??$")]
    private static partial Regex Notation();
}
