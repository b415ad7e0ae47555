using Pawnhollow.Localisation;
using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>The address of a parent, and whether it may be used for the newsletter.</summary>
public sealed class AccountPage : Group
{
    private const double Joy = 1.2;

    private readonly TextField email;
    private readonly Toggle newsletter = new("switch", name: "newsletter");
    private readonly Button save;
    private readonly Label wrong = new(fontSize: 22) { FontName = "HollowRound-Medium", Colour = InterfaceColours.Coral, Opacity = 0 };

    [Inject] private readonly AccountManager accounts = null!;
    [Inject] private readonly WaitIndicator indicator = null!;

    public AccountPage() : base("Account page")
    {
        email = new TextField(changed: _ => Complain(false), name: "email") { CharacterLimit = 254 }.With(new Localizer { { "Hint", "email-example" } });
        save = new Button("answer-gold", text: "", clicked: () => _ = Run(Save), name: "save");
        this.Holding(new Column(18, "Address")
        {
            new Label(fontSize: 34) { SmallestSize = 24 }.Localized("email-title").FillWidth(),
            new Label(fontSize: 25) { FontName = "HollowRound-Medium", SmallestSize = 18 }.Localized("email-text").FillWidth(),
            email.FillWidth(),
            wrong.Localized("email-wrong").FillWidth(),
            new Row(20, "Newsletter")
            {
                newsletter,
                new Label(fontSize: 26) { FontName = "HollowRound-Medium" }.Localized("email-newsletter"),
            },
            save.Localized("save").Sized(280, 78),
        }.For(one => one.Sized(560, 420).At(Anchor.Middle), portrait: one => one.Sized(540, 420).At(Anchor.Middle)));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        email.SetQuietly(accounts.CurrentAccount.Email ?? "");
        newsletter.SetQuietly(accounts.CurrentAccount.Newsletter);
        email.WhenEntered(save.Activate);
        Complain(accounts.IsRefused);
    }

    private void Complain(bool isWrong) => (email.IsWrong, wrong.Opacity) = (isWrong, isWrong ? 1 : 0);

    private async Task Save()
    {
        var address = email.Value.Trim();
        Complain(!AccountManager.IsEmail(address));
        if (!email.IsWrong)
        {
            await indicator.Run(pendingOperation => accounts.Save(address, newsletter.Value, pendingOperation));
            Complain(accounts.IsRefused);
        }
        if (email.IsWrong)
        {
            // The parent writes on where he was.
            email.TakeBack();
            await email.Shake();
            return;
        }
        save.Icon = "check";
        save.Locked = true;
        await Seconds(Joy);
        save.Icon = null;
        save.Locked = false;
    }
}
