using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>
/// Model of the waltzing penguins, which stand on every other cell of their path. The first one keeps the state for all: which of the
/// cells they occupy, and whether they rest for a turn.
/// </summary>
public sealed class PenguinModel(BoardPiece piece) : PieceModel(piece)
{
    private readonly WaltzingPenguin penguin = piece.GameObject.Get<WaltzingPenguin>();
    private readonly bool leads = piece.GameObject.Parent!.AllBelow<WaltzingPenguin>().First().GameObject == piece.GameObject;

    public override int CurrentState => leads ? 2 * (IndexOf(Piece.Cell) % 2) + (penguin.IsPausing ? 1 : 0) : 0;

    public override Cell? CellIn(int state) => null;

    public override int React(SearchMove searchMove, int state)
    {
        if (!leads || !Senses(searchMove.To)) return state;
        var (side, rests) = (state / 2, state % 2 == 1);
        var square = IndexOf(searchMove.To);
        // A piece that walks into a penguin is carried back to its old cell; the penguins move on by one cell, then rest. If the old cell is
        // on their path, the piece keeps its new cell, and the penguins step back.
        if (square >= 0 && square % 2 == side) return IndexOf(searchMove.From) < 0 ? searchMove.Refuse(2 * (1 - side) + 1) : 2 * (1 - side);
        if (rests) return 2 * side;
        return square >= 0 ? searchMove.Refuse(2 * side + 1) : 2 * (1 - side);
    }

    /// <summary>Index of a cell on the path, counted from the same cell for all penguins, or -1.</summary>
    private int IndexOf(Cell cell)
    {
        var path = penguin.Path.ToList();
        var first = path.IndexOf(path.MinBy(one => one.X));
        return path.IndexOf(cell) is >= 0 and var index ? (index - first + path.Count) % path.Count : -1;
    }
}
