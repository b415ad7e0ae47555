namespace Pawnhollow.Engine;

/// <summary>The side from which a partly visible picture is filled.</summary>
public enum FillFrom
{
    Left,
    Bottom,

    /// <summary>Clockwise around the centre, starting at the top.</summary>
    Round,
}
