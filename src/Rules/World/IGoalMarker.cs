using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>Shows the way to the next goal, for example with an arrow. The player can touch it to take the next step.</summary>
public interface IGoalMarker
{
    /// <summary>
    /// Returns the next cell on the way if the point is on the marker, otherwise null. Returns the cell of the player's piece if that must stay,
    /// because it has arrived or another piece is needed first.
    /// </summary>
    Cell? FindStep(Vector2 point);
}
