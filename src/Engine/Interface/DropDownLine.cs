/*
 * Draws one text as a row and runs the given action when used; measuring and drawing both read the
 * text from the object's name.
 */
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>One of the texts in the open list of a drop-down.</summary>
internal sealed class DropDownLine(string text, bool isChosen, Action choose) : Control(text)
{
    private TextStyle Style => new(Game.Content.Get<Font>("HollowRound-Medium"), 28, InterfaceColours.Ink);

    protected override void Used() => choose();

    /// <summary>
    /// 32 is the inset of 16 that Draw leaves on the left, and as much on the right.
    /// </summary>
    protected override Vector2 Measure(float? width) => new(TextBlock.WidthOf(Thing.Name, Style) + 32, 56);

    protected override void Resized() => Touches.Margin = 0;

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        // Press or focus outranks the chosen look; without any of them no ground is drawn.
        var ground = Sunk > 0 || IsFocusShown ? "drop-down-line-pressed" : isChosen ? "drop-down-line-chosen" : null;
        if (ground is not null) Game.Content.Get<Picture>(Kit.PathOf(ground)).Draw(canvas, box, SKColors.White, opacity);
        TextBlock.Lay([(Thing.Name, Style)]).Draw(canvas, new SKRect(box.Left + 16, box.Top, box.Right, box.Bottom), TextAlign.Left, opacity);
    }
}
