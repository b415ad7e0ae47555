namespace Pawnhollow.Tests;

/// <summary>
/// Somebody or something on the boards that can change, such as a crab, for the search for ways. A small number says in which state it is,
/// and <see cref="Answer"/> what becomes of that when the child's piece takes a step. A creature that moves by rules of its own has a class
/// of its own here.
/// </summary>
/// <param name="piece">The one in the game.</param>
public abstract class PieceModel(BoardPiece piece)
{
    public BoardPiece Piece => piece;

    /// <summary>How it is in the game just now.</summary>
    public virtual int Now => 0;

    /// <summary>Where it stands; nowhere once it was taken.</summary>
    public virtual Cell? CellIn(int state) => piece.Cell;

    /// <summary>The letter of the piece that the child has from then on.</summary>
    public virtual string? GivenIn(int state) => null;

    /// <summary>
    /// The child's piece has made this step, and those who stand before this one in the line have answered. Returns how it is now.
    /// </summary>
    public abstract int Answer(SearchMove searchMove, int state);

    protected bool Minds(Cell cell) => piece.Sensor?.IsInSensors(cell) != false;
}
