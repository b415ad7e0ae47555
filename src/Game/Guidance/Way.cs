namespace Pawnhollow;

/// <summary>A way that a child could go.</summary>
/// <param name="First">The cell to touch first; its own, when the piece becomes another one before that.</param>
/// <param name="PieceName">The letter of the piece that takes the first step.</param>
/// <param name="Goal">Where it leads.</param>
internal sealed record Way(Cell First, string PieceName, Cell Goal);
