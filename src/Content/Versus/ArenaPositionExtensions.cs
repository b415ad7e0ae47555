using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Gives elements their places round the board of a match, one for each shape of the window.</summary>
internal static class ArenaPositionExtensions
{
    /// <summary>Gives an element a spot for each shape of window. In a shape in which it has none it is not seen.</summary>
    public static T Stand<T>(this T element, ArenaPosition? wide, ArenaPosition? square, ArenaPosition? upright, Vector2? pivot = null) where T : Element =>
        element.For(
            one => Put(one, wide, ScreenShape.Wide, pivot),
            one => Put(one, square, ScreenShape.Standard, pivot),
            one => Put(one, upright, ScreenShape.Portrait, pivot));

    /// <summary>Gives an element a spot that can change in a high window; <see cref="Element.Rearrange"/> asks for it again.</summary>
    public static T Sit<T>(this T element, ArenaPosition wide, ArenaPosition square, Func<ArenaPosition> upright, Vector2? pivot = null) where T : Element =>
        element.For(
            one => Put(one, wide, ScreenShape.Wide, pivot),
            one => Put(one, square, ScreenShape.Standard, pivot),
            one => Put(one, upright(), ScreenShape.Portrait, pivot));

    private static Element Put(Element element, ArenaPosition? arenaPosition, ScreenShape shape, Vector2? pivot)
    {
        element.Opacity = arenaPosition is null ? 0 : 1;
        element.Touchable = arenaPosition is not null;
        arenaPosition?.Place(element, pivot ?? Anchor.Bottom, shape);
        return element;
    }
}
