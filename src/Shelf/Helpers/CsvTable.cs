namespace Pawnhollow.Shelf;

/// <summary>Parses a CSV table. Cells can't contain the separator (there is no quoting), and empty lines are skipped.</summary>
public sealed class CsvTable
{
    private static readonly char[] LineEnds = ['\r', '\n'];

    private readonly string fileName;
    private readonly string[][] rows;

    public CsvTable(string content, string fileName, char separator = ';')
    {
        this.fileName = fileName;
        rows = [.. content.Split(LineEnds, StringSplitOptions.RemoveEmptyEntries).Select(line => line.Split(separator))];
        Columns = rows.Length == 0 ? 0 : rows[0].Length;
        var wrong = Array.FindIndex(rows, row => row.Length > Columns);
        if (wrong >= 0)
        {
            throw new ParsingException($"ZUVO ParsingException in '{fileName}' with: {content}",
                new FormatException($"Line {wrong} has {rows[wrong].Length} cells, but the first line only {Columns}."));
        }
    }

    public int Lines => rows.Length;

    /// <summary>The number of cells in the first line.</summary>
    public int Columns { get; }

    /// <summary>Returns null if the line has fewer cells.</summary>
    public string? this[int line, int column]
    {
        get
        {
            ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual(column, Columns);
            return column < rows[line].Length ? rows[line][column] : null;
        }
    }

    /// <summary>Whether one of these cells is empty. Throws if it reaches a missing cell first.</summary>
    public bool CheckEmptyCellInLine(int line, params IEnumerable<int> columns)
    {
        if (line >= Lines)
            throw new ParsingException($"ZUVO ParsingException: Line {line} does not exist in CSVReader created from \"{fileName}\"");
        foreach (var column in columns)
        {
            if (this[line, column] is not { } cell)
                throw new ParsingException($"ZUVO ParsingException: {fileName} (Check invisible \n in the activity list");
            if (cell.Length == 0) return true;
        }
        return false;
    }
}
