namespace Pawnhollow.Tests;

/// <summary>A move that the player's piece tries to make.</summary>
/// <param name="Board">The boards after the move.</param>
/// <param name="PieceName">The letter of the piece.</param>
/// <param name="From">The start cell.</param>
/// <param name="To">The target cell.</param>
public sealed record SearchMove(IBoard Board, string PieceName, Cell From, Cell To)
{
    /// <summary>Whether an inhabitant has sent the piece back. Then only that inhabitant changes its state.</summary>
    public bool IsRefused { get; private set; }

    /// <summary>The cell to which an inhabitant has carried the piece, or null.</summary>
    public Cell? CarriedTo { get; private set; }

    /// <summary>Carries the piece to another cell. Only the first call counts.</summary>
    public void Carry(Cell to) => CarriedTo ??= to;

    public int Refuse(int state)
    {
        IsRefused = true;
        return state;
    }
}
