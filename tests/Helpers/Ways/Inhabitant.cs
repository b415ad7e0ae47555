namespace Pawnhollow.Tests;

/// <summary>
/// Somebody or something on the boards, as the search for ways knows it: its part of the situation, which is a small number, and how it
/// answers to a step of the child's piece. A creature with a mind of its own has a class of its own here.
/// </summary>
/// <param name="piece">The one in the game.</param>
public abstract class Inhabitant(BoardPiece piece)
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
    public abstract int Answer(Step step, int state);

    protected bool Minds(Cell cell) => piece.Sensor?.IsInSensors(cell) != false;
}
