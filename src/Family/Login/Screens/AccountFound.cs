namespace Pawnhollow.Family;

/// <summary>Offers an account that another game on this computer uses. Returns whether to use it here too.</summary>
public sealed class AccountFound : Dialog<bool>
{
    private readonly SharedLoginUser user;

    public AccountFound(SharedLoginUser user) : base("AccountFound.Message", [], false)
    {
        this.user = user;
        Title = "AccountFound.Title";
        Characters = ["queen", "pawn"];
    }

    protected override float FrameWidth => 700;

    protected override IEnumerable<Element> ExtraElements =>
    [
        new Image("interface/children#line-rest").Sized(460, 92).Holding(
            new Image("interface/icons#profile-ink").Sized(60, 60).At(Anchor.Left, 26, 2),
            new Label(user.UserName, 36) { Align = TextAlign.Left, SmallestSize = 18 }.Sized(340, 60).At(Anchor.Left, 100, 2)),
    ];

    protected override void OnCreated()
    {
        base.OnCreated();
        AddAnswer("AccountFound.Next", () => CloseWith(false));
        AddAnswer("AccountFound.Use", () => CloseWith(true), "answer-gold");
    }
}
