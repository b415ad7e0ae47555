namespace Pawnhollow.Rules;

/// <summary>Knows what the child sees of the boards. Without it, all is seen.</summary>
public interface ICellVisibility
{
    /// <summary>Whether the child sees the square just now, and could touch it.</summary>
    bool IsVisible(Cell cell);
}
