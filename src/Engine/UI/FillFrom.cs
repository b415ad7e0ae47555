namespace Pawnhollow.Engine;

/// <summary>Where a picture that is seen in part begins.</summary>
public enum FillFrom
{
    Left,
    Right,
    Bottom,
    Top,

    /// <summary>Round its middle, from the top with the clock.</summary>
    Round,
}
