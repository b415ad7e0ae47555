namespace Pawnhollow.Tests;

/// <summary>
/// Positions drawn with letters, without a game: capitals are the player's pieces (black, moving up), small letters the opponent's, "." a
/// free cell, "#" no cell, "o" a coin to step on, "x" an obstacle, "/" the end of a row.
/// </summary>
internal static class Drawing
{
    public static BoardSimulator Read(string drawing, bool pawnsMoved = false)
    {
        var cells = new HashSet<Cell>();
        var pieces = new List<BoardPieceSimulator>();
        foreach (var (cell, letter) in Letters(drawing))
        {
            if (letter == '#') continue;
            cells.Add(cell);
            if (letter is 'o' or 'x')
                pieces.Add(
                    new BoardPieceSimulator { Cell = cell, Type = BoardPieceType.Interactive, Eatable = false, Walkable = letter == 'o' });
            else if (letter != '.') pieces.Add(Piece(letter, cell, pawnsMoved));
        }
        return new BoardSimulator(cells, pieces);
    }

    public static BoardPieceSimulator Piece(char letter, Cell cell, bool moved = false)
    {
        var black = char.IsUpper(letter);
        var name = char.ToLowerInvariant(letter).ToString();
        var config = (black ? ChessPieces.Black : ChessPieces.White).First(piece => piece.PieceName == name);
        return new BoardPieceSimulator
        {
            Cell = cell,
            PieceName = name,
            Team = config.Team,
            HasMoved = moved,
            MoveProviders = name == "p" ? [black ? ChessRules.PawnUp : ChessRules.PawnDown] : config.MoveProviders,
        };
    }

    /// <summary>Returns the drawing with "*" on each of these cells.</summary>
    public static string Mark(string drawing, IEnumerable<Cell> marked)
    {
        var rows = drawing.Split('/').Select(row => row.ToCharArray()).ToArray();
        foreach (var cell in marked) rows[rows.Length - 1 - cell.Y][cell.X] = '*';
        return string.Join('/', rows.Select(row => new string(row)));
    }

    /// <summary>Draws the current position on the cells of this drawing.</summary>
    public static string Draw(BoardSimulator board, string cells)
    {
        var rows = cells.Split('/').Select(row => row.Select(letter => letter == '#' ? '#' : '.').ToArray()).ToArray();
        foreach (var piece in board.Pieces)
        {
            var letter = piece.PieceName[0];
            rows[rows.Length - 1 - piece.Cell.Y][piece.Cell.X] = piece.Team == ChessPieces.BlackTeam
                ? char.ToUpperInvariant(letter)
                : letter;
        }
        return string.Join('/', rows.Select(row => new string(row)));
    }

    private static IEnumerable<(Cell, char)> Letters(string drawing)
    {
        var rows = drawing.Split('/');
        return rows.SelectMany((row, y) => row.Select((letter, x) => (new Cell(x, rows.Length - 1 - y), letter)));
    }
}
