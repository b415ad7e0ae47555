namespace Pawnhollow.Engine;

/// <summary>Reading direction of letters.</summary>
internal enum TextDirection
{
    /// <summary>Spaces and punctuation, which follow the text around them.</summary>
    Neutral,
    LeftToRight,
    RightToLeft,
}
