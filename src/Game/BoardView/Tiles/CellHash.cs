namespace Pawnhollow;

/// <summary>Picks an item pseudo-randomly by the coordinates of a cell: always the same one for a cell.</summary>
internal static class CellHash
{
    public static T Pick<T>(IReadOnlyList<T> from, Cell cell) =>
        from[Math.Min((int)(new Random(Seed(cell)).NextDouble() * from.Count), from.Count - 1)];

    private static int Seed(Cell cell)
    {
        unchecked
        {
            long hash = cell.X;
            hash = hash + 0xABCD1234L + (hash << 15);
            hash = (hash + 0x0987EFABL) ^ (hash >> 11);
            hash ^= cell.Y;
            hash = hash + 0x46AC12FDL + (hash << 7);
            hash = (hash + 0xBE9730AFL) ^ (hash << 11);
            return (int)hash;
        }
    }
}
