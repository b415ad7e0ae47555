using System.Globalization;
using System.Numerics;
using Pawnhollow.Core;

namespace Pawnhollow.Framework;

/// <summary>Parental gate that asks for the year of birth. If it is not that of an adult, the gate closes without an explanation.</summary>
public sealed class YearOfBirthGate : ParentalGateView
{
    private const int Digits = 4;
    private const int AdultAge = 18;
    private const int HighestAge = 149;
    private const float PlaceWidth = 84;
    private const float PlaceSpacing = 96;

    /// <summary>Seconds for which the complete year stays visible before it is checked.</summary>
    private const double CheckDelay = 0.25;

    private readonly Label[] labels = [.. Enumerable.Range(0, Digits).Select(_ => new Label(fontSize: 44))];
    private readonly Image[] places = [.. Enumerable.Range(0, Digits).Select(_ => new Image("interface/children#digit-rest"))];
    private readonly DigitPad pad;
    private string entered = "";

    [Inject] private readonly BuildEnv build = null!;

    public YearOfBirthGate() : base("parents_gate_year_born", new Vector2(860, 440), new Vector2(664, 800))
    {
        pad = new DigitPad(Type);
        for (var i = 0; i < Digits; i++)
        {
            places[i].Sized(PlaceWidth, 104).Holding(labels[i].Sized(PlaceWidth, 60).At(Anchor.Middle));
            GateFrame.Add(InColumn(places[i], (i - (Digits - 1) / 2f) * PlaceSpacing, 214));
        }
        var keys = new Group("Keys").Sized(302, 348).Holding(
            pad.At(Anchor.TopLeft), new Button("answer-word", icon: "back", clicked: DeleteDigit, name: "forget").Sized(94, 78).At(Anchor.BottomRight));
        keys.GameObject.Add(new KeyHandler(Key.Backspace, DeleteDigit));
        GateFrame.Add(keys.For(one => one.At(Anchor.TopRight, 60, 46), portrait: one => one.At(Anchor.Top, 0, 376)));
    }

    /// <summary>Whether a year was entered in which no adult was born.</summary>
    public bool HasFailed { get; private set; }

    /// <summary>
    /// Returns whether somebody born in <paramref name="year"/> turns at least 18 in the year <paramref name="now"/>. False for an
    /// impossible age.
    /// </summary>
    public static bool IsAdult(string year, int now) => int.TryParse(year, CultureInfo.InvariantCulture, out var born)
        && now - born is >= AdultAge and <= HighestAge;

    protected override async Task AnimateIn()
    {
        Show();
        await base.AnimateIn();
        await pad.Invite();
    }

    private void Type(int digit)
    {
        if (entered.Length == Digits) return;
        entered += digit;
        Show();
        if (entered.Length == Digits) _ = Run(CheckYear);
    }

    private void DeleteDigit()
    {
        if (entered.Length is 0 or Digits) return;
        entered = entered[..^1];
        Show();
    }

    private void Show()
    {
        for (var i = 0; i < Digits; i++)
        {
            labels[i].Text = i < entered.Length ? entered[i..(i + 1)] : "";
            places[i].Picture = Game.Content.Get<Picture>($"interface/children#digit-{(i == entered.Length ? "focused" : "rest")}");
        }
    }

    private async Task CheckYear()
    {
        await RealSeconds(CheckDelay);
        var isAdult = IsAdult(entered, build.Today.Year);
        HasFailed = !isAdult;
        if (HasFailed) await All(places.Select(place => place.Shake(8, 0.4).AsTask()).ToArray());
        CloseWith(isAdult);
    }
}
