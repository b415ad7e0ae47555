namespace Pawnhollow;

/// <summary>A touch of the board of a match. Squares go from 0 for a1 to 63 for h8.</summary>
/// <param name="Square">The square under the finger.</param>
/// <param name="HeadOf">The square of the piece that stands before it, if its head is under the finger.</param>
public readonly record struct SquareTouch(int Square, int? HeadOf);
