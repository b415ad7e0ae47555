/*
 * RequestInstruction builds six buttons and a question about one of them, and each button passes
 * its own shape to Check. A right answer closes the gate with true. A wrong one is logged, then
 * the keys are squeezed flat, replaced and widened again. The keys group stays the same
 * throughout; only its children change.
 */
using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>
/// Parental gate that asks in text for one of six coloured shapes, because young children can't read it. After a wrong answer, it shows new
/// shapes and a new question.
/// </summary>
public sealed class ShapesGate : ParentalGateView
{
    private static readonly string[] Colours = ["red", "blue", "green"];
    private static readonly string[] Shapes = ["heart", "star", "moon", "circle", "triangle", "square"];
    private static readonly Vector2 KeySize = new(148, 128);
    private static readonly Vector2 Apart = new(188, 152);

    /// <summary>
    /// Three columns and two rows: 2 * 188 + 148 = 524 wide, 152 + 128 = 280 high.
    /// </summary>
    private readonly Group keys = new Group("Keys").Sized(2 * Apart.X + KeySize.X, Apart.Y + KeySize.Y);
    private int retries;

    [Inject] private readonly Texts texts = null!;
    [Inject] private readonly IAnalytics analytics = null!;

    public ShapesGate() : base("ParentalGate.Shape", new Vector2(664, 528), new Vector2(664, 528), isCentred: true) =>
        GateFrame.Add(keys.At(Anchor.Top, 0, 186));

    protected override Task AnimateIn()
    {
        // Builds the keys before the base animation starts, so the gate doesn't appear without a
        // question.
        RequestInstruction();
        return base.AnimateIn();
    }

    /// <summary>Creates a new question. Each colour appears twice, each shape once.</summary>
    private void RequestInstruction()
    {
        keys.GameObject.ClearChildren();
        // The two shuffled lists are paired by index, so both need six entries.
        var (colours, shapes) = (Game.Random.Shuffle([.. Colours, .. Colours]), Game.Random.Shuffle(Shapes));
        var wanted = Game.Random.Int(0, shapes.Length);
        QuestionLabel.IsRich = true;
        QuestionLabel.Localized("ParentalGate.Shape", Loud(colours[wanted]), Loud(shapes[wanted]));
        for (var i = 0; i < shapes.Length; i++)
        {
            // Locals of the loop body, so each click handler keeps its own shape. Index 4 lands in
            // column 1, row 1, at (188, 152).
            var (isWanted, shape) = (i == wanted, shapes[i]);
            keys.Add(new Button($"interface/family#shape-{colours[i]}", clicked: () => _ = Run(() => Check(shapes[wanted], shape)),
                    name: isWanted ? "the right shape" : $"{colours[i]} {shape}")
                .Holding(new Image($"interface/family#{shape}") { Touchable = false }.Sized(88, 88).At(Anchor.Middle, 0, -4))
                .Sized(KeySize.X, KeySize.Y).At(Anchor.TopLeft, i % 3 * Apart.X, i / 3 * Apart.Y));
        }
    }

    private string Loud(string text) => $"<size=120%><b>{texts.Get(text).ToUpperInvariant()}</b></size>";

    private async Task Check(string wanted, string touched)
    {
        // Blocks further taps while an answer is handled; only a wrong answer enables the keys
        // again.
        keys.Touchable = false;
        // The shape alone decides, because no shape appears twice.
        if (touched == wanted) CloseWith(true);
        else
        {
            // The count goes up before it is logged, so the first wrong answer reports 1, and it
            // continues across questions.
            analytics.LogEvent("Parental Gate Retry", new Dictionary<string, object>
            {
                ["retries:"] = $"{++retries}",
                ["requested_shape"] = wanted,
                ["wrongly_chosen_shape"] = touched,
            });
            // At width 0 the old keys can't be seen, so the exchange in the next step goes
            // unnoticed.
            await RealTween(0.15, Ease.QuadIn, t => keys.GameObject.Scale = new Vector2(1 - t, 1));
            RequestInstruction();
            await RealTween(0.15, Ease.QuadOut, t => keys.GameObject.Scale = new Vector2(t, 1));
            keys.Touchable = true;
        }
    }
}
