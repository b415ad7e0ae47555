namespace Pawnhollow.Rules;

/// <summary>A piece comes from one cell and stops on another, or only thinks about it. Some mind who it is, or whence it comes.</summary>
/// <param name="PieceName">The letter of the piece.</param>
/// <param name="From">Where it sets off.</param>
/// <param name="To">Where it stops.</param>
public readonly record struct PieceArrival(string PieceName, Cell From, Cell To);
