/*
 * Lets a parent enter, change or delete the email address and choose the newsletter, with the
 * account manager as source and target of both. OnCreated fills the controls from the current
 * account, and the save button or entering the address leads to Save. ShowError sets the field's
 * invalid flag together with the error label, and that flag steers Save: it decides whether
 * anything is sent, and whether the end is a shake or a check mark.
 */
using Pawnhollow.Localisation;
using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>Settings page for the email address of a parent and the newsletter.</summary>
public sealed class AccountPage : Group
{
    private const double CheckMarkTime = 1.2;

    private readonly TextField email;
    private readonly Toggle newsletter = new("switch", name: "newsletter");
    private readonly Button save;
    private readonly Label error = new(fontSize: 22) { UsesTextFont = true, Colour = InterfaceColours.Coral, Opacity = 0 };

    [Inject] private readonly AccountManager accounts = null!;
    [Inject] private readonly WaitIndicator indicator = null!;

    public AccountPage() : base("Account page")
    {
        email = new TextField(changed: _ => ShowError(false), name: "email") { CharacterLimit = 254 }.With(new Localizer { { "Hint", "Email.Example" } });
        save = new Button("answer-gold", text: "", clicked: () => _ = Run(Save), name: "save");
        this.Holding(new Column(18, "Address")
        {
            new Label(fontSize: 34) { SmallestSize = 24 }.Localized("Email.Title").FillWidth(),
            new Label(fontSize: 25) { UsesTextFont = true, SmallestSize = 18 }.Localized("Email.Message").FillWidth(),
            email.FillWidth(),
            error.Localized("Email.Invalid").FillWidth(),
            new Row(20, "Newsletter")
            {
                newsletter,
                new Label(fontSize: 26) { UsesTextFont = true }.Localized("Email.Newsletter"),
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
        // Runs after the values are filled in, so a refusal that the account manager still reports
        // is visible as soon as the page opens.
        ShowError(accounts.IsRefused);
    }

    private void ShowError(bool isWrong) => (email.IsInvalid, error.Opacity) = (isWrong, isWrong ? 1 : 0);

    private async Task Save()
    {
        var address = email.Value.Trim();
        // An emptied field counts as a deletion only if an address is stored: blanks trim to
        // length 0 and skip the check below. With none stored, the same blanks go through IsEmail.
        var isDeletion = address.Length == 0 && accounts.CurrentAccount.Email is { Length: > 0 };
        ShowError(!isDeletion && !AccountManager.IsEmail(address));
        if (!email.IsInvalid)
        {
            await indicator.Run(pendingOperation => accounts.Save(address, newsletter.Value, pendingOperation));
            // Takes over what the account holds after the save, which may differ from the choice
            // that was sent.
            newsletter.SetQuietly(accounts.CurrentAccount.Newsletter);
            ShowError(accounts.IsRefused);
        }
        // Holds after a failed check above as well as after a refusal, because both go through
        // ShowError.
        if (email.IsInvalid)
        {
            // Focus the field again, so that the parent can correct the address.
            email.RestoreFocus();
            await email.Shake();
            return;
        }
        save.Icon = "check";
        save.Locked = true;
        await Seconds(CheckMarkTime);
        save.Icon = null;
        save.Locked = false;
    }
}
