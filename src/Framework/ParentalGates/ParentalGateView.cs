using System.Numerics;
using Pawnhollow.Localisation;

namespace Pawnhollow.Framework;

/// <summary>
/// Keeps what is for grown-ups from small children, by a question that only they can answer. It is on paper in a frame, and the queen
/// sits on it. The answer is whether a grown-up has passed.
/// </summary>
/// <example><code>if (await screens.Ask(new NumberWordsGate())) ...</code></example>
public abstract class ParentalGateView : Sheet<bool>
{
    private const float WidthOfWords = 400;

    /// <summary>Where in the frame the middle of what is read lies, in a wide window: 0 is its left edge.</summary>
    private const float MiddleOfWords = 0.32f;

    /// <summary>How far the queen sits in from the same edge, in an upright one.</summary>
    private const float Narrow = 150;

    private readonly CharacterElement queen = new("queen", 0.5f);
    private readonly float middle;

    /// <param name="message">The key of the question.</param>
    /// <param name="size">How large the frame is.</param>
    /// <param name="upright">The same in a window that is higher than wide.</param>
    /// <param name="isCentred">Whether the words stand in the middle also where there is room beside them.</param>
    protected ParentalGateView(string message, Vector2 size, Vector2 upright, bool isCentred = false) : base("Gate", false)
    {
        middle = isCentred ? 0 : (MiddleOfWords - 0.5f) * size.X;
        var top = isCentred ? 70 : 94;
        Paper.Holding(
            new Image("frame-message") { Solid = true }.Fill(),
            InColumn(new Label(fontSize: 40) { SmallestSize = 26 }.Localized("parents_gate_parents_only").Sized(WidthOfWords, 52), 0, top),
            InColumn(Words.Localized(message).Sized(WidthOfWords, 60), 0, top + 50),
            queen.For(one => one.At(Anchor.Bottom, middle, size.Y - 14), portrait: one => one.At(Anchor.Bottom, Narrow, upright.Y - 14)),
            CreateCloseButton().At(Anchor.TopRight, -26, -26));
        Page.Add(Paper.For(
            wide => wide.Sized(size.X, size.Y).Scaled(1),
            square => square.Sized(size.X, size.Y).Scaled(0.9f),
            tall => tall.Sized(upright.X, upright.Y).Scaled(1)).At(Anchor.Middle, 0, -8));
    }

    protected internal override bool IsGate => true;

    /// <summary>What is asked.</summary>
    protected Label Words { get; } = new(fontSize: 26) { FontName = "HollowRound-Medium", SmallestSize = 18 };

    /// <summary>Holds the question. Its origin is the upper left corner of the frame.</summary>
    protected Group Paper { get; } = new("Paper");

    /// <summary>Places something in the column of the question: so far to the right of its middle, and so far below the upper edge.</summary>
    protected T InColumn<T>(T element, float x, float y) where T : Element => element.For(
        one => one.At(Anchor.Top, middle + x, y), portrait: one => one.At(Anchor.Top, x, y));

    protected override Task AnimateIn()
    {
        queen.Appear();
        return base.AnimateIn();
    }
}
