namespace Pawnhollow.Shelf;

/// <summary>Where a sound is heard.</summary>
public enum AudioPosition
{
    /// <summary>As loud as if the child stood beside it.</summary>
    AtCamera = 0,

    /// <summary>Where its object is.</summary>
    AtPoint = 1,
}
