using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Places elements around the board of a match, for each window shape.</summary>
internal static class ArenaPositionExtensions
{
    /// <summary>Sets the position for each window shape. Where it is null, the element is hidden.</summary>
    public static T Stand<T>(this T element, ArenaPosition? wide, ArenaPosition? square, ArenaPosition? upright, Vector2? pivot = null) where T : Element =>
        element.StandDynamic(wide, square, () => upright, pivot);

    /// <summary>
    /// Sets the position for each window shape. The one for portrait windows can change; <see cref="Element.Rearrange"/> asks for it again.
    /// </summary>
    public static T StandDynamic<T>(
        this T element, ArenaPosition? wide, ArenaPosition? square, Func<ArenaPosition?> upright, Vector2? pivot = null) where T : Element =>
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
