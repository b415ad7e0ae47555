using System.Numerics;
using Pawnhollow.Localisation;

namespace Pawnhollow.Framework;

/// <summary>
/// Keeps small children out of the area for adults, with a question that only adults can answer. The answer is true if an adult has passed.
/// </summary>
/// <example><code>if (await screens.Ask(new NumberWordsGate())) ...</code></example>
public abstract class ParentalGateView : Sheet<bool>
{
    private const float TextWidth = 400;

    /// <summary>Horizontal centre of the texts in landscape windows, as a share of the frame width from the left.</summary>
    private const float TextCentre = 0.32f;

    /// <summary>How far the queen sits to the right of the frame's centre in portrait windows.</summary>
    private const float QueenOffset = 150;

    private readonly CharacterElement queen = new("queen", 0.5f);
    private readonly float textOffset;

    /// <param name="message">Key of the question.</param>
    /// <param name="size">Size of the frame in landscape windows.</param>
    /// <param name="portraitSize">Size of the frame in portrait windows.</param>
    /// <param name="isCentred">Whether the texts are centred in landscape windows too. By default they leave room for the controls at their
    /// right.</param>
    protected ParentalGateView(string message, Vector2 size, Vector2 portraitSize, bool isCentred = false) : base("Gate", false)
    {
        textOffset = isCentred ? 0 : (TextCentre - 0.5f) * size.X;
        var top = isCentred ? 70 : 94;
        GateFrame.Holding(
            new Image("frame-message") { Solid = true }.Fill(),
            InColumn(new Label(fontSize: 40) { SmallestSize = 26 }.Localized("parents_gate_parents_only").Sized(TextWidth, 52), 0, top),
            InColumn(QuestionLabel.Localized(message).Sized(TextWidth, 60), 0, top + 50),
            queen.For(one => one.At(Anchor.Bottom, textOffset, size.Y - 14), portrait: one => one.At(Anchor.Bottom, QueenOffset, portraitSize.Y - 14)),
            CreateCloseButton().At(Anchor.TopRight, -26, -26));
        Page.Add(GateFrame.For(
            wide => wide.Sized(size.X, size.Y).Scaled(1),
            square => square.Sized(size.X, size.Y).Scaled(0.9f),
            tall => tall.Sized(portraitSize.X, portraitSize.Y).Scaled(1)).At(Anchor.Middle, 0, -8));
    }

    protected internal override bool IsGate => true;

    protected Label QuestionLabel { get; } = new(fontSize: 26) { UsesTextFont = true, SmallestSize = 18 };

    /// <summary>The frame with the question and the controls for its answer.</summary>
    protected Group GateFrame { get; } = new("Paper");

    /// <summary>
    /// Places an element in the column of the question: <paramref name="x"/> to the right of its centre, and <paramref name="y"/> below the
    /// upper edge of the frame.
    /// </summary>
    protected T InColumn<T>(T element, float x, float y) where T : Element => element.For(
        one => one.At(Anchor.Top, textOffset + x, y), portrait: one => one.At(Anchor.Top, x, y));

    protected override Task AnimateIn()
    {
        queen.Appear();
        return base.AnimateIn();
    }
}
