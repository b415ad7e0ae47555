using System.Globalization;
using System.Numerics;

namespace Pawnhollow.Framework;

/// <summary>Asks for the year of birth. When that is the year of a child, it closes without a word.</summary>
public sealed class YearOfBirthGate : ParentalGateView
{
    private const int Digits = 4;
    private const int Adult = 18;
    private const int Oldest = 149;
    private const float PlaceWide = 84;
    private const float BetweenPlaces = 96;

    /// <summary>So long one sees all digits.</summary>
    private const double Pause = 0.25;

    private readonly Label[] labels = [.. Enumerable.Range(0, Digits).Select(_ => new Label(fontSize: 44))];
    private readonly Image[] places = [.. Enumerable.Range(0, Digits).Select(_ => new Image("interface/children#digit-rest"))];
    private readonly DigitPad pad;
    private string entered = "";

    public YearOfBirthGate() : base("parents_gate_year_born", new Vector2(860, 440), new Vector2(664, 800))
    {
        pad = new DigitPad(Type);
        for (var i = 0; i < Digits; i++)
        {
            places[i].Sized(PlaceWide, 104).Holding(labels[i].Sized(PlaceWide, 60).At(Anchor.Middle));
            Paper.Add(InColumn(places[i], (i - (Digits - 1) / 2f) * BetweenPlaces, 214));
        }
        var keys = new Group("Keys").Sized(302, 348).Holding(
            pad.At(Anchor.TopLeft), new Button("answer-word", icon: "back", clicked: Forget, name: "forget").Sized(94, 78).At(Anchor.BottomRight));
        keys.GameObject.Add(new KeyHandler(Key.Backspace, Forget));
        Paper.Add(keys.For(one => one.At(Anchor.TopRight, 60, 46), portrait: one => one.At(Anchor.Top, 0, 376)));
    }

    /// <summary>Whether the year that was told is none in which a grown-up was born.</summary>
    public bool HasFailed { get; private set; }

    /// <summary>Whether a person born then is a grown-up in this year.</summary>
    public static bool IsAdult(string year, int now) => int.TryParse(year, CultureInfo.InvariantCulture, out var born)
        && now - born is >= Adult and <= Oldest;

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
        if (entered.Length == Digits) _ = Run(Decide);
    }

    private void Forget()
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

    private async Task Decide()
    {
        await RealSeconds(Pause);
        var isAdult = IsAdult(entered, Game.Calendar.Today.Year);
        HasFailed = !isAdult;
        if (HasFailed) await All(places.Select(place => place.Shake(8, 0.4).AsTask()).ToArray());
        CloseWith(isAdult);
    }
}
