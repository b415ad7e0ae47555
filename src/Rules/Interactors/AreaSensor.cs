namespace Pawnhollow.Rules;

/// <summary>Notices who is on certain cells, wherever its own object is: somebody who only cares for its own board.</summary>
public sealed class AreaSensor(IEnumerable<Cell> cells) : BoardPieceSensor
{
    private readonly HashSet<Cell> cells = [.. cells];

    public override bool IsInSensors(Cell cell) => cells.Contains(cell);
}
