using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Shows a parent the benefits of an account, and asks once more whether to sign in or create one.</summary>
public sealed class AuthenticationBenefitsDialog : Dialog<AuthenticationChoice>
{
    private static readonly (string Text, string Picture)[] Benefits =
    [
        ("Login.Why.1", "interface/kit#place-crown"), ("Login.Why.2", "interface/icons#computer-ink"), ("Login.Why.3", "interface/icons#friend-ink"),
    ];

    public AuthenticationBenefitsDialog() : base("", [], AuthenticationChoice.Skip) => Title = "Login.Why.Title";

    protected override float FrameWidth => 860;

    protected override int AnswersInRow => 3;

    protected override IEnumerable<Element> ExtraElements => [new Row(22, "Benefits").Holding(Benefits.Select(MakeCard))];

    protected override void OnCreated()
    {
        base.OnCreated();
        AddAnswer("login", () => CloseWith(AuthenticationChoice.Login));
        // Another tap at the place where the parent has refused the login before must not start it.
        AddAnswer("Common.NotNow", () => CloseWith(AuthenticationChoice.Skip));
        AddAnswer("Account.Create", () => CloseWith(AuthenticationChoice.Signup), "answer-gold");
    }

    private static Image MakeCard((string Text, string Picture) benefit) => new Image("interface/children#line-rest")
        .For(one => one.Sized(220, 168), portrait: one => one.Sized(220, 196)).Holding(
        new Image(benefit.Picture) { KeepsShape = true }.Sized(100, 80).For(one => one.At(Anchor.Top, 0, 22), portrait: one => one.At(Anchor.Top, 0, 18)),
        new Label { UsesTextFont = true }.Localized(benefit.Text).For(
            one => WithFontSize(one, 24).Sized(200, 44).At(Anchor.Bottom, 0, 14), portrait: one => WithFontSize(one, 29).Sized(180, 74)
                .At(Anchor.Bottom, 0, 16)));

    /// <summary>Sets the font size. A portrait window shows the whole dialog smaller, so it needs larger letters.</summary>
    private static Label WithFontSize(Label label, float size)
    {
        label.FontSize = size;
        return label;
    }
}
