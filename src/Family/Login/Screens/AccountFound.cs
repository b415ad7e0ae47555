using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Offers an account that another game on this computer uses. Returns whether to use it here too.</summary>
public sealed class AccountFound : Dialog<bool>
{
    private readonly SharedLoginUser user;
    private readonly bool hasLoginEnded;

    /// <param name="hasLoginEnded">Whether there are profiles here that wait for another account.</param>
    public AccountFound(SharedLoginUser user, bool hasLoginEnded) : base("AccountFound.Message", [], false)
    {
        (this.user, this.hasLoginEnded) = (user, hasLoginEnded);
        Title = "AccountFound.Title";
        Characters = ["queen", "pawn"];
    }

    protected override float FrameWidth => 700;

    protected override IEnumerable<Element> ExtraElements =>
    [
        new Image("interface/children#line-rest").Sized(560, 92).Holding(
            new Image("interface/icons#profile-ink").Sized(60, 60).At(Anchor.Left, 26, 2),
            new Label(user.UserName, 36) { Align = TextAlign.Left, SmallestSize = 20, UsesEllipsis = true }.Sized(436, 60).At(Anchor.Left, 100, 2)),
        .. hasLoginEnded ? [new Label(fontSize: 26) { UsesTextFont = true }.Localized("Account.LoginEnded.Message").Wide(FrameWidth - 120)]
            : Array.Empty<Element>(),
    ];

    protected override void OnCreated()
    {
        base.OnCreated();
        AddAnswer("AccountFound.Next", () => CloseWith(false));
        AddAnswer("AccountFound.Use", () => CloseWith(true), "answer-gold");
    }
}
