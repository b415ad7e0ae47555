/*
 * Tweens the one colour property that the object's element offers. Apply sets touch handling
 * first, then reads the starting colour and hands over to GameObject.Play, whose callback writes
 * each blend through the Colour property.
 */
using SkiaSharp;

namespace Pawnhollow.Shelf;

/// <summary>Animates the colour of a picture, a text or a polygon in the interface.</summary>
public sealed class GraphicAnimator : StateAnimator<GraphicState>
{
    [Self] private readonly Element element = null!;

    private SKColor Colour
    {
        // Apply reads the colour before the tween writes it, so an unsupported element throws here
        // instead of being ignored by the setter.
        get => element switch
        {
            Image image => image.Tint,
            Label label => label.Colour,
            Polygon polygon => polygon.Colour,
            _ => throw new MissingReferenceException($"{this} needs an image, a label or a polygon, not a {element.GetType().Name}."),
        };
        set
        {
            if (element is Image image) image.Tint = value;
            else if (element is Label label) label.Colour = value;
            else if (element is Polygon polygon) polygon.Colour = value;
        }
    }

    protected override Task Apply(GraphicState state, bool atOnce, CancellationToken token)
    {
        element.Touchable = state.BlocksTouches;
        var from = Colour;
        return GameObject.Play(atOnce ? 0 : state.Duration, state.Ease, t => Colour = Tweens.Lerp(from, state.Colour, t), token);
    }
}
