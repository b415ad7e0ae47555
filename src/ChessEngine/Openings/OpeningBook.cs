using System.Globalization;

namespace Pawnhollow.ChessEngine;

/// <summary>
/// Common moves for the opening of a game. The text of a book has the word "pos" before each position, a FEN without its move counters.
/// Below it is one move per line, with the number of times it was played:
/// <code>
/// pos rnbqkbnr/pppppppp/8/8/8/8/PPPPPPPP/RNBQKBNR w KQkq -
/// e2e4 120
/// d2d4 80
/// </code>
/// </summary>
public sealed class OpeningBook
{
    private const string NoMove = "Null";

    private readonly Dictionary<string, BookMove[]> movesByPosition = [];
    private readonly Random random;

    /// <param name="file">The text of the book, not its path.</param>
    /// <param name="random">Picks the moves; pass a seeded one to reproduce games.</param>
    /// <exception cref="FormatException">Says which line is wrong and what was expected.</exception>
    public OpeningBook(string file, Random? random = null)
    {
        this.random = random ?? new Random();
        foreach (var block in file.Trim(' ', '\n').Split("pos").Skip(1))
        {
            var lines = block.Trim('\n').Split('\n');
            var position = lines[0].Trim();
            if (!movesByPosition.TryAdd(position, [.. lines.Skip(1).Select(line => ReadMove(line, position))]))
                throw new FormatException($"The opening book has the position \"{position}\" twice, expected each one once.");
        }
    }

    /// <summary>Picks a random book move for a position. Returns false if the book does not contain the position.</summary>
    /// <param name="positionFen">The position as FEN. The move counters are ignored.</param>
    /// <param name="moveString">The name of the move, for <see cref="MoveUtility.MoveFromName"/>.</param>
    /// <param name="weightPow">0: all book moves are equally likely. 1: each is picked as often as it was played.</param>
    public bool TryGetBookMove(string positionFen, out string moveString, double weightPow = 0.5)
    {
        moveString = NoMove;
        if (!movesByPosition.TryGetValue(RemoveMoveCountersFromFen(positionFen), out var moves)) return false;

        var power = Math.Clamp(weightPow, 0, 1);
        int[] weights = [.. moves.Select(move => (int)Math.Ceiling(Math.Pow(move.TimesPlayed, power)))];
        var drawn = random.Next(weights.Sum());
        for (var i = 0; i < moves.Length; i++)
        {
            drawn -= weights[i];
            if (drawn >= 0) continue;
            moveString = moves[i].Name;
            return true;
        }
        return false;
    }

    /// <summary>Returns the first four fields of a FEN, which identify a position.</summary>
    public static string RemoveMoveCountersFromFen(string fen) => fen[..fen.LastIndexOf(' ', fen.LastIndexOf(' ') - 1)];

    private static BookMove ReadMove(string line, string position)
    {
        if (line.Split(' ') is [var name, var count] && uint.TryParse(count, CultureInfo.InvariantCulture, out var timesPlayed))
            return new BookMove(name, timesPlayed);
        throw new FormatException(
            $"The opening book has the line \"{line}\" below the position \"{position}\", expected a move and a number like \"e2e4 12\".");
    }

    private readonly record struct BookMove(string Name, uint TimesPlayed);
}
