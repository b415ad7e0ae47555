namespace Pawnhollow.Rules;

/// <summary>The cells around an object on which it notices others. They move with it.</summary>
public class BoardPieceSensor : Component
{
    /// <summary>Counted in cells from where the object stands.</summary>
    public IReadOnlyList<Cell> RelativePositions { get; set; } = [];

    public virtual bool IsInSensors(Cell cell) => RelativePositions.Contains(cell - Cell.At(GameObject.WorldPosition));
}
