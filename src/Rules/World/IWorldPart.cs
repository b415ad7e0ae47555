using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>The part of the story in which the child plays.</summary>
public interface IWorldPart
{
    /// <summary>Where a child starts whose own place was lost.</summary>
    Vector2 StartPosition { get; }

    /// <summary>Says that the child has come to the end of this part.</summary>
    void Finish();
}
