namespace Pawnhollow;

/// <summary>A way that a child could go.</summary>
/// <param name="First">The cell to touch first; its own, when the piece becomes another one before that.</param>
/// <param name="PieceName">The letter of the piece that takes the first step.</param>
/// <param name="Stops">Where the piece stands after each touch; the last one is the goal.</param>
internal sealed record HintPath(Cell First, string PieceName, IReadOnlyList<Cell> Stops);
