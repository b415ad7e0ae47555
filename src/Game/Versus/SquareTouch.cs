namespace Pawnhollow;

/// <summary>A touch on the board of a match. Squares are numbered from 0 for a1 to 63 for h8.</summary>
/// <param name="Square">The touched square.</param>
/// <param name="HeadOf">The square of the piece in front, if its head was touched; otherwise null.</param>
public readonly record struct SquareTouch(int Square, int? HeadOf);
