using System.Numerics;
using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow.Framework;

/// <summary>
/// Parental gate that shows some digits as words, to be typed in that order. Only somebody who can read passes. After a wrong digit there
/// are new ones.
/// </summary>
public sealed class NumberWordsGate : ParentalGateView
{
    /// <summary>Short rows, since the words for numbers are long in some languages.</summary>
    private const int PlacesInRow = 2;

    /// <summary>Number of rows for which the frame has room without growing.</summary>
    private const int UsualRows = 2;

    private const float PlaceWidth = 190;
    private const float PlaceHeight = 84;
    private const float Gap = 12;

    /// <summary>Seconds for which the solved code stays visible.</summary>
    private const double SuccessTime = 0.5;

    private readonly int[] code;
    private readonly Label[] words;
    private readonly Image[] places;
    private readonly DigitPad pad;
    private int entered;

    /// <param name="codeDigitCount">Number of digits. With 0, the gate opens by itself.</param>
    public NumberWordsGate(int codeDigitCount = 4)
        : base("ParentalGate.Digits", new Vector2(900, 480 + ExtraHeight(codeDigitCount)), new Vector2(664, 820 + ExtraHeight(codeDigitCount)))
    {
        code = new int[codeDigitCount];
        words = [.. code.Select(_ => new Label(fontSize: 30) { SmallestSize = 24 })];
        places = [.. code.Select(_ => new Image("interface/children#digit-rest"))];
        pad = new DigitPad(Check) { Touchable = false };
        for (var i = 0; i < code.Length; i++)
        {
            places[i].Sized(PlaceWidth, PlaceHeight).Holding(words[i].Sized(PlaceWidth - 12, PlaceHeight - 12).At(Anchor.Middle));
            GateFrame.Add(InColumn(places[i], (i % PlacesInRow - (PlacesInRow - 1) / 2f) * (PlaceWidth + Gap), 214 + i / PlacesInRow * (PlaceHeight + Gap)));
        }
        GateFrame.Add(pad.For(keys => keys.At(Anchor.TopRight, 50, 56), portrait: keys => keys.At(Anchor.Top, 0, 420 + ExtraHeight(codeDigitCount))));
    }

    /// <summary>Raised after each wrong digit.</summary>
    public event Action? CodeFailed;

    /// <summary>Colour of a word whose digit was typed.</summary>
    public SKColor SuccessColour { get; init; } = new(0x4e, 0x82, 0x3c);

    /// <summary>Colour of the word for which a wrong digit was typed.</summary>
    public SKColor FailureColour { get; init; } = InterfaceColours.Coral;

    protected override async Task AnimateIn()
    {
        RefreshCode();
        await base.AnimateIn();
        await (code.Length > 0 ? StartInput() : Pass());
    }

    /// <summary>Returns by how much the frame grows to hold all rows.</summary>
    private static float ExtraHeight(int codeDigitCount) => Math.Max(0, (codeDigitCount - 1) / PlacesInRow + 1 - UsualRows) * (PlaceHeight + Gap);

    private void RefreshCode()
    {
        entered = 0;
        for (var i = 0; i < code.Length; i++)
        {
            code[i] = Game.Random.Int(0, 10);
            words[i].Localized($"Numbers.{code[i]}").Colour = InterfaceColours.Ink;
        }
    }

    private async Task StartInput()
    {
        pad.Touchable = true;
        await pad.Invite();
    }

    private void Check(int digit)
    {
        if (entered == code.Length) return;
        if (digit != code[entered])
        {
            _ = Run(Reject);
            return;
        }
        words[entered].Colour = SuccessColour;
        _ = places[entered].Hop();
        if (++entered == code.Length) _ = Run(Pass);
    }

    private async Task Pass()
    {
        pad.Touchable = false;
        foreach (var place in places)
        {
            _ = place.Hop();
            await RealSeconds(0.06);
        }
        await RealSeconds(SuccessTime);
        CloseWith(true);
    }

    private async Task Reject()
    {
        pad.Touchable = false;
        words[entered].Colour = FailureColour;
        CodeFailed.Raise();
        await places[entered].Shake(8, 0.4);
        RefreshCode();
        await StartInput();
    }
}
