/*
 * Shows one option of an open drop-down list as a single line of text over an optional background,
 * and runs the callback it was given when it is activated. The text layout made in the constructor
 * serves both measuring and drawing.
 */
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>An option in the open list of a drop-down.</summary>
internal sealed class DropDownItem : Control
{
    private const float Side = 16;

    private readonly TextLayout words;
    private readonly bool isChosen;
    private readonly Action choose;

    public DropDownItem(string text, bool isChosen, Action choose) : base(text)
    {
        words = new TextLayout(() => Game) { Text = text, FontSize = DropDown.FontSize, UsesTextFont = true };
        this.isChosen = isChosen;
        this.choose = choose;
    }

    protected override void OnActivated() => choose();

    protected override Vector2 Measure(float? width) => new(words.GetBlock().Width + 2 * Side, DropDown.LineHeight);

    protected override void Resized() => TouchArea.Margin = 0;

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        // A press or visible focus wins over the chosen state, so a chosen option looks pressed
        // while it is held; an option in neither state gets no background.
        var ground = PressDepth > 0 || IsFocusShown ? "drop-down-line-pressed" : isChosen ? "drop-down-line-chosen" : null;
        if (ground is not null) Game.Theme[ground].Draw(canvas, box, opacity);
        words.GetBlock().Draw(canvas, new SKRect(box.Left + Side, box.Top, box.Right, box.Bottom), TextAlign.Left, opacity);
    }
}
