namespace Pawnhollow;

/// <summary>Whither the arrow of a beacon points, clockwise.</summary>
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
