namespace Pawnhollow.Shelf;

/// <summary>A square beside a tile, and whether one can stand on it.</summary>
/// <param name="Cell">Counted from the tile.</param>
/// <param name="Navigable">Whether a piece may stand there.</param>
public readonly record struct NavigationCell(Cell Cell, bool Navigable);
