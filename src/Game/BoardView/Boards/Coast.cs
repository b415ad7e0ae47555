namespace Pawnhollow;

/// <summary>
/// Where the land of all boards of a map ends. On each corner between four squares lies the piece of shore or cliff that fits
/// them, so that a designer only paints squares. It belongs to a board that has land there, and is hidden with it.
/// </summary>
internal sealed class Coast
{
    /// <summary>The squares around a corner, which is the upper left one of the square that names it: as in the names of the pictures.</summary>
    private static readonly Cell[] Around = [new(-1, 1), new(0, 1), new(-1, 0), new(0, 0)];

    private readonly Dictionary<Cell, BoardRenderer> corners = [];
    private readonly List<BoardLayerRenderer> grounds = [];

    public void Add(BoardLayerRenderer ground) => grounds.Add(ground);

    /// <summary>Draws all edges of a board.</summary>
    public void Draw(BoardRenderer board)
    {
        foreach (var ground in grounds.Where(ground => ground.Board == board))
        {
            foreach (var cell in ground.Tiles.Keys) Refresh(cell);
        }
    }

    /// <summary>Draws the edges around a square anew.</summary>
    public void Refresh(Cell cell)
    {
        foreach (var step in Around) DrawCorner(cell - step);
    }

    private void DrawCorner(Cell corner)
    {
        var squares = Array.ConvertAll(Around, step => Land(corner + step));
        var name = string.Concat(squares.Select(square => square is null ? '0' : '1'));
        var first = Array.Find(squares, square => square is not null);
        if (corners.Remove(corner, out var before) && before != first?.Board) before.Edges[corner] = null;
        if (first is null) return;
        corners[corner] = first.Value.Board;
        first.Value.Board.Edges[corner] = name == "1111" ? null : new Tile(first.Value.Board.Game.Content.Get<Picture>(first.Value.Edge + name));
    }

    private (BoardRenderer Board, string Edge)? Land(Cell cell)
    {
        foreach (var ground in grounds)
        {
            if (ground[cell]?.Edge is { } edge) return (ground.Board, edge);
        }
        return null;
    }
}
