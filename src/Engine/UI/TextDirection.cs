namespace Pawnhollow.Engine;

/// <summary>From which side letters are read.</summary>
internal enum TextDirection
{
    /// <summary>Spaces and signs are read as what stands around them.</summary>
    Neutral,
    LeftToRight,
    RightToLeft,
}
