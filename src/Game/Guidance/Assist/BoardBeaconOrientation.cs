namespace Pawnhollow;

/// <summary>The direction in which an arrow points, clockwise.</summary>
public enum BoardBeaconOrientation
{
    North,
    NorthEast,
    East,
    SouthEast,
    South,
    SouthWest,
    West,
    NorthWest,
}
