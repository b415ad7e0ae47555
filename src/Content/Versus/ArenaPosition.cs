using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// A place round the board of a match: from its middle to the right and downwards, in widths of a square. What stands there has its
/// feet on it.
/// </summary>
public sealed record ArenaPosition(float X, float Y, float Size = 1)
{
    /// <summary>How much lower than the middle of the window the middle of the board lies, in canvas units.</summary>
    public static float Lowered(ScreenShape shape) => shape == ScreenShape.Portrait ? -12 : 12;

    public static ArenaPosition operator -(ArenaPosition arenaPosition) => arenaPosition with { X = -arenaPosition.X };

    /// <summary>Puts an element there, by a point of its own.</summary>
    public void Place(Element element, Vector2 pivot, ScreenShape shape)
    {
        element.At(Anchor.Middle);
        element.Pivot = pivot;
        element.AnchoredPosition = new Vector2(X, -Y) * Units.PixelsPerUnit - new Vector2(0, Lowered(shape));
        element.GameObject.Scale = new Vector2(Size);
    }
}
