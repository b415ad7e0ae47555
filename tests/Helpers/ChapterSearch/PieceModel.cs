namespace Pawnhollow.Tests;

/// <summary>
/// Model of a creature or object, such as a crab, for <see cref="ChapterStateSearch"/>. A small number encodes its state; <see
/// cref="React"/> returns the next state after a move of the player's piece. Creatures with rules of their own have their own
/// subclass.
/// </summary>
/// <param name="piece">The piece in the game.</param>
public abstract class PieceModel(BoardPiece piece)
{
    public BoardPiece Piece => piece;

    /// <summary>The piece's current state in the game.</summary>
    public virtual int CurrentState => 0;

    /// <summary>The cell that the piece occupies in a state; null if none, such as after its capture.</summary>
    public virtual Cell? CellIn(int state) => piece.Cell;

    /// <summary>The letter of the piece that joins the player in this state, or null.</summary>
    public virtual string? JoinedPieceIn(int state) => null;

    /// <summary>Reacts to a move of the player's piece, after the inhabitants before this one. Returns the new state.</summary>
    public abstract int React(SearchMove searchMove, int state);

    protected bool Senses(Cell cell) => piece.Sensor?.IsInSensors(cell) != false;
}
