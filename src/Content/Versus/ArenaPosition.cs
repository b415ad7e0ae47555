using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// A position around the board of a match: the distance from its middle to the right and downwards, in widths of a cell. An element there
/// has its feet on it.
/// </summary>
public sealed record ArenaPosition(float X, float Y, float Size = 1)
{
    /// <summary>Distance from the middle of the window down to that of the board, in canvas units.</summary>
    public static float GetBoardOffset(ScreenShape shape) => shape == ScreenShape.Portrait ? -12 : 12;

    public static ArenaPosition operator -(ArenaPosition arenaPosition) => arenaPosition with { X = -arenaPosition.X };

    /// <summary>Moves an element to this position, by its pivot.</summary>
    public void Place(Element element, Vector2 pivot, ScreenShape shape)
    {
        element.At(Anchor.Middle);
        element.Pivot = pivot;
        element.AnchoredPosition = new Vector2(X, -Y) * Units.PixelsPerUnit - new Vector2(0, GetBoardOffset(shape));
        element.GameObject.Scale = new Vector2(Size);
    }
}
