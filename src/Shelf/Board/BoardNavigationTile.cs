namespace Pawnhollow.Shelf;

/// <summary>A tile that covers more than its own cell. It defines which cells around it are navigable.</summary>
public sealed record BoardNavigationTile(string Name) : BoardTile(Name)
{
    private readonly List<NavigationCell> navigationCells = [];

    public IReadOnlyList<NavigationCell> NavigationCells => navigationCells;

    /// <summary>The navigable or blocked cells of a tile placed at <paramref name="origin"/>.</summary>
    public IEnumerable<Cell> GetNavigationCells(Cell origin, bool navigable) =>
        navigationCells.Where(one => one.Navigable == navigable).Select(one => origin + one.Cell);

    /// <summary>Index of the cell in the list, optionally only if its state matches. -1 if there is none.</summary>
    public int IndexOfNavigationCell(Cell cell, bool? navigable = null) =>
        navigationCells.FindIndex(one => one.Cell == cell && one.Navigable == (navigable ?? one.Navigable));

    /// <summary>Adds the cell unless it is blocked already: a blocked cell stays blocked.</summary>
    public void AddNavigationCell(Cell cell, bool navigable)
    {
        if (IndexOfNavigationCell(cell, navigable: false) < 0) navigationCells.Add(new NavigationCell(cell, navigable));
    }

    public void RemoveNavigationCell(Cell cell)
    {
        if (IndexOfNavigationCell(cell) is var index and >= 0) RemoveNavigationCellAt(index);
    }

    public void RemoveNavigationCellAt(int index) => navigationCells.RemoveAt(index);
}
