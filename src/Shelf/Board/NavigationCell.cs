namespace Pawnhollow.Shelf;

/// <summary>A cell near a tile, and whether a piece may stand on it.</summary>
/// <param name="Cell">Relative to the tile.</param>
/// <param name="Navigable">Whether a piece may stand on the cell.</param>
public readonly record struct NavigationCell(Cell Cell, bool Navigable);
