using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>The part of the story that the player is in.</summary>
public interface IWorldPart
{
    /// <summary>Where the player's piece starts if there is no board any more at its saved and its first position.</summary>
    Vector2 StartPosition { get; }

    /// <summary>Reports that the player has reached the end of this part.</summary>
    void Finish();
}
