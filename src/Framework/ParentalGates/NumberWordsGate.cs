using System.Numerics;
using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow.Framework;

/// <summary>
/// Shows four digits as words, to be typed in that order. A grown-up who reads has passed at once; after a wrong one there are four others.
/// </summary>
public sealed class NumberWordsGate : ParentalGateView
{
    private const int CodeDigitCount = 4;

    /// <summary>They lie in two rows, since numbers are long words in some languages.</summary>
    private const int PlacesInRow = 2;
    private const float PlaceWide = 190;
    private const float PlaceHigh = 84;
    private const float Gap = 12;

    /// <summary>So long one sees that it was right.</summary>
    private const double Pause = 0.5;

    private static readonly SKColor Right = new(0x4e, 0x82, 0x3c);

    private readonly int[] code = new int[CodeDigitCount];
    private readonly Label[] words = [.. Enumerable.Range(0, CodeDigitCount).Select(_ => new Label(fontSize: 30) { SmallestSize = 24 })];
    private readonly Image[] places = [.. Enumerable.Range(0, CodeDigitCount).Select(_ => new Image("interface/children#digit-rest"))];
    private readonly DigitPad pad;
    private int entered;

    public NumberWordsGate() : base("parents_gate_digits", new Vector2(900, 480), new Vector2(664, 820))
    {
        pad = new DigitPad(Check) { Touchable = false };
        for (var i = 0; i < CodeDigitCount; i++)
        {
            places[i].Sized(PlaceWide, PlaceHigh).Holding(words[i].Sized(PlaceWide - 12, PlaceHigh - 12).At(Anchor.Middle));
            Paper.Add(InColumn(places[i], (i % PlacesInRow - (PlacesInRow - 1) / 2f) * (PlaceWide + Gap), 214 + i / PlacesInRow * (PlaceHigh + Gap)));
        }
        Paper.Add(pad.For(keys => keys.At(Anchor.TopRight, 50, 56), portrait: keys => keys.At(Anchor.Top, 0, 420)));
    }

    protected override async Task AnimateIn()
    {
        RefreshCode();
        await base.AnimateIn();
        await Listen();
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

    private async Task Listen()
    {
        pad.Touchable = true;
        await pad.Invite();
    }

    private void Check(int digit)
    {
        if (entered == CodeDigitCount) return;
        if (digit != code[entered])
        {
            _ = Run(Refuse);
            return;
        }
        words[entered].Colour = Right;
        _ = places[entered].Hop();
        if (++entered == CodeDigitCount) _ = Run(Open);
    }

    private async Task Open()
    {
        pad.Touchable = false;
        foreach (var place in places)
        {
            _ = place.Hop();
            await RealSeconds(0.06);
        }
        await RealSeconds(Pause);
        CloseWith(true);
    }

    private async Task Refuse()
    {
        pad.Touchable = false;
        words[entered].Colour = InterfaceColours.Coral;
        await places[entered].Shake(8, 0.4);
        RefreshCode();
        await Listen();
    }
}
