namespace Pawnhollow;

/// <summary>The marker tiles for the squares of a match.</summary>
/// <param name="Selected">Below the selected piece.</param>
/// <param name="Go">On free target squares.</param>
/// <param name="GoOver">The same for squares behind another piece, drawn in front of it.</param>
/// <param name="Take">Below pieces that can be captured.</param>
/// <param name="LastStart">On the start square of the last move.</param>
/// <param name="LastEnd">On the target square of the last move.</param>
public sealed record MatchMarkers(
    BoardObjectTile Selected, BoardObjectTile Go, BoardObjectTile GoOver, BoardObjectTile Take,
    BoardObjectTile LastStart, BoardObjectTile LastEnd);
