namespace Pawnhollow.Rules;

/// <summary>The cells around an object on which it notices pieces. They move with the object.</summary>
public class BoardPieceSensor : Component
{
    /// <summary>The watched cells, as offsets from the cell of the object.</summary>
    public IReadOnlyList<Cell> RelativePositions { get; set; } = [];

    public virtual bool IsInSensors(Cell cell) => RelativePositions.Contains(cell - Cell.At(GameObject.WorldPosition));
}
