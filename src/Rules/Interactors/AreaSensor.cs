namespace Pawnhollow.Rules;

/// <summary>A sensor for fixed cells, wherever its own object is. The rules ask it only about pieces on its own board.</summary>
public sealed class AreaSensor(IEnumerable<Cell> cells) : BoardPieceSensor
{
    private readonly HashSet<Cell> cells = [.. cells];

    public override bool IsInSensors(Cell cell) => cells.Contains(cell);
}
