namespace Pawnhollow.Shelf;

/// <summary>A tile that covers more than its own square: it says on which squares around it one can stand.</summary>
public sealed record BoardNavigationTile(string Name) : BoardTile(Name)
{
    private readonly List<NavigationCell> navigationCells = [];

    public IReadOnlyList<NavigationCell> NavigationCells => navigationCells;

    /// <summary>The squares of one sort, for a tile that lies there.</summary>
    public IEnumerable<Cell> GetNavigationCells(Cell origin, bool navigable) =>
        navigationCells.Where(one => one.Navigable == navigable).Select(one => origin + one.Cell);

    /// <summary>The place of a square in the list, of this sort or of any; -1 when it is not there.</summary>
    public int IndexOfNavigationCell(Cell cell, bool? navigable = null) =>
        navigationCells.FindIndex(one => one.Cell == cell && one.Navigable == (navigable ?? one.Navigable));

    /// <summary>Where one can't stand it stays so.</summary>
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
