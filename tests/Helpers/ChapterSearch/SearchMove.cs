namespace Pawnhollow.Tests;

/// <summary>A step that the child's piece tries to make.</summary>
/// <param name="Board">The boards as they are after it.</param>
/// <param name="PieceName">The letter of the piece.</param>
/// <param name="From">Where it sets off.</param>
/// <param name="To">Where it stops.</param>
public sealed record SearchMove(IBoard Board, string PieceName, Cell From, Cell To)
{
    /// <summary>Whether somebody has sent the piece back. Then only that one remembers the step.</summary>
    public bool IsRefused { get; private set; }

    /// <summary>Where somebody has carried the piece; null when nobody did.</summary>
    public Cell? CarriedTo { get; private set; }

    /// <summary>Carries the piece elsewhere, unless somebody has done so already.</summary>
    public void Carry(Cell to) => CarriedTo ??= to;

    public int Refuse(int state)
    {
        IsRefused = true;
        return state;
    }
}
