/*
 * Builds both buttons once, when the view is created, and shows each only if the navigator allows
 * its action at that moment. The logout caption starts with the account name known so far, and a
 * background refresh of the email may replace it.
 */
using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>
/// Buttons with which a parent logs out, or opens the web page that deletes the account. Both leave this screen; the second quits the game.
/// </summary>
public sealed class AccountManagementView : Group
{
    [Inject] private readonly AccountNavigator navigator = null!;
    [Inject] private readonly FamilyLoginAccessController login = null!;
    [Inject] private readonly AccountEmail email = null!;

    public AccountManagementView() : base("Account")
    {
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Side by side, the widths 484 and 308 centred at -172 and 246 leave a gap of 22; without
        // the delete button, logout moves to the middle. In portrait they stack, 96 - 78 = 18
        // apart.
        var (leave, delete) = (
            new Button("answer-word", "leave", "", () => _ = navigator.LogOut(isAmongChildren: true), "log out") { FontSize = 26 }
                .Localized("Account.LogOut", login.AccountName).Sized(484, 78)
                .For(one => one.At(Anchor.Bottom, navigator.MayDeleteAccount ? -172 : 0, 0), portrait: one => one.At(Anchor.Bottom, 0, 96)),
            new Button("answer-word", "trash", "", () => _ = navigator.DeleteAccount(isAmongChildren: true), "delete account") { FontSize = 26 }
                .Localized("Account.Delete").Sized(308, 78).For(one => one.At(Anchor.Bottom, 246, 0), portrait: one => one.At(Anchor.Bottom, 0, 0)));
        (leave.GameObject.Active, delete.GameObject.Active) = (navigator.MayLogOut, navigator.MayDeleteAccount);
        this.Holding(leave, delete);
        // Not awaited, so the buttons are there before the refresh ends.
        _ = Run(async () =>
        {
            // Reads the name again, because the caption was made with the earlier one.
            if (await email.Refresh()) leave.Localized("Account.LogOut", login.AccountName);
        });
    }
}
