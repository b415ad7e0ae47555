namespace Pawnhollow.Rules;

/// <summary>Tells which cells the player can see. Without this service, all cells count as visible.</summary>
public interface ICellVisibility
{
    /// <summary>Whether the cell is visible now, so that it could be touched.</summary>
    bool IsVisible(Cell cell);
}
