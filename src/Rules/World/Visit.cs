namespace Pawnhollow.Rules;

/// <summary>A piece comes from one cell and stops on another, or only thinks about it. Some mind who it is, or whence it comes.</summary>
/// <param name="PieceName">The letter of the piece.</param>
/// <param name="From">Where it sets off.</param>
/// <param name="Cell">Where it stops.</param>
public readonly record struct Visit(string PieceName, Cell From, Cell Cell);
