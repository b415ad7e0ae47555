namespace Pawnhollow.Rules;

/// <summary>Notices who is on certain cells, wherever its own object is, and cares only for its own board.</summary>
public sealed class AreaSensor(IEnumerable<Cell> cells) : BoardPieceSensor
{
    private readonly HashSet<Cell> cells = [.. cells];

    public override bool IsInSensors(Cell cell) => cells.Contains(cell);
}
