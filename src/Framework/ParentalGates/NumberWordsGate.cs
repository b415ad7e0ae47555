using System.Numerics;
using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow.Framework;

/// <summary>
/// Parental gate that shows four digits as words, to be typed in that order. Only somebody who can read passes. After a wrong digit there
/// are four new ones.
/// </summary>
public sealed class NumberWordsGate : ParentalGateView
{
    private const int CodeDigitCount = 4;

    /// <summary>Two rows, since the words for numbers are long in some languages.</summary>
    private const int PlacesInRow = 2;
    private const float PlaceWidth = 190;
    private const float PlaceHeight = 84;
    private const float Gap = 12;

    /// <summary>Seconds for which the solved code stays visible.</summary>
    private const double SuccessTime = 0.5;

    private static readonly SKColor CorrectColour = new(0x4e, 0x82, 0x3c);

    private readonly int[] code = new int[CodeDigitCount];
    private readonly Label[] words = [.. Enumerable.Range(0, CodeDigitCount).Select(_ => new Label(fontSize: 30) { SmallestSize = 24 })];
    private readonly Image[] places = [.. Enumerable.Range(0, CodeDigitCount).Select(_ => new Image("interface/children#digit-rest"))];
    private readonly DigitPad pad;
    private int entered;

    public NumberWordsGate() : base("ParentalGate.Digits", new Vector2(900, 480), new Vector2(664, 820))
    {
        pad = new DigitPad(Check) { Touchable = false };
        for (var i = 0; i < CodeDigitCount; i++)
        {
            places[i].Sized(PlaceWidth, PlaceHeight).Holding(words[i].Sized(PlaceWidth - 12, PlaceHeight - 12).At(Anchor.Middle));
            GateFrame.Add(InColumn(places[i], (i % PlacesInRow - (PlacesInRow - 1) / 2f) * (PlaceWidth + Gap), 214 + i / PlacesInRow * (PlaceHeight + Gap)));
        }
        GateFrame.Add(pad.For(keys => keys.At(Anchor.TopRight, 50, 56), portrait: keys => keys.At(Anchor.Top, 0, 420)));
    }

    protected override async Task AnimateIn()
    {
        RefreshCode();
        await base.AnimateIn();
        await StartInput();
    }

    private void RefreshCode()
    {
        entered = 0;
        for (var i = 0; i < CodeDigitCount; i++)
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
        if (entered == CodeDigitCount) return;
        if (digit != code[entered])
        {
            _ = Run(Reject);
            return;
        }
        words[entered].Colour = CorrectColour;
        _ = places[entered].Hop();
        if (++entered == CodeDigitCount) _ = Run(Pass);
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
        words[entered].Colour = InterfaceColours.Coral;
        await places[entered].Shake(8, 0.4);
        RefreshCode();
        await StartInput();
    }
}
