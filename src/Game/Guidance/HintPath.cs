namespace Pawnhollow;

/// <summary>A recommended path for the player's piece.</summary>
/// <param name="First">The cell to touch first. The piece's own cell if it must change into another piece before.</param>
/// <param name="PieceName">The letter of the piece type that makes the first step.</param>
/// <param name="Stops">The cell of the piece after each touch. The last one is the goal, or the door if a house hides the goal.</param>
internal sealed record HintPath(Cell First, string PieceName, IReadOnlyList<Cell> Stops);
