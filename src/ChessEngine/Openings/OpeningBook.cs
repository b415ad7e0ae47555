using System.Globalization;

namespace Pawnhollow.ChessEngine;

/// <summary>
/// Knows what is usually played in the first moves of a game. The text of a book names each position after the word "pos", as a FEN without
/// its move counters, and below it one move a line with the number of times it was played:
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

    /// <param name="file">The text of the book, not its name.</param>
    /// <param name="random">Draws the moves; give a seeded one to see the same games again.</param>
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

    /// <summary>Draws one of the moves that are known for a position.</summary>
    /// <param name="positionFen">The position with its move counters, which make no difference.</param>
    /// <param name="moveString">The name of the move, for <see cref="MoveUtility.MoveFromName"/>.</param>
    /// <param name="weightPow">From 0, where all known moves are equally likely, to 1, where each comes as often as it was played.</param>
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

    /// <summary>The first four fields of a FEN: what makes two positions the same.</summary>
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
