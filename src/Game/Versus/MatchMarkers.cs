namespace Pawnhollow;

/// <summary>What lies on the squares of a match.</summary>
/// <param name="Selected">Below the piece that was touched.</param>
/// <param name="Go">Where it can go.</param>
/// <param name="GoOver">The same, seen in front of the piece that stands before it.</param>
/// <param name="Take">Below whom it can take.</param>
/// <param name="LastStart">Where the last move began.</param>
/// <param name="LastEnd">Where it ended.</param>
public sealed record MatchMarkers(
    BoardObjectTile Selected, BoardObjectTile Go, BoardObjectTile GoOver, BoardObjectTile Take,
    BoardObjectTile LastStart, BoardObjectTile LastEnd);
