/*
 * Keeps a row with icon and name in step with the login. The constructor places the parts that
 * need no service; OnCreated then either hides the view or connects it to the login controller,
 * whose event makes Show rebuild the row.
 */
using Pawnhollow.Backend;
using Pawnhollow.Localisation;

namespace Pawnhollow.School;

/// <summary>Shows the signed-in adult and the sync status. A tap opens the menu.</summary>
public sealed class SignedInUserView : Group
{
    private readonly Image tray = new("tray") { Touchable = false };
    private readonly Row user = new(14, "User");
    /// <summary>
    /// Gets its handler in the constructor, but joins the game object only when online.
    /// </summary>
    private readonly TouchArea touches = new();

    [Inject] private readonly LoginAccessMode mode = null!;
    [Inject] private readonly ILoginAccessController login = null!;
    [Inject] private readonly UserTypeManager userTypes = null!;

    /// <param name="touched">Opens the menu.</param>
    public SignedInUserView(Action touched) : base("who")
    {
        touches.Clicked += _ => touched();
        this.Holding(tray.Fill(), user.At(Anchor.Left, 26, 2));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Offline there is no login, so show nothing.
        if (mode.IsOffline)
        {
            (Opacity, Touchable) = (0, false);
            return;
        }
        this.Holding(new SyncStatusIcon().At(Anchor.Right, 22, 2));
        GameObject.Add(touches);
        // The event reports only later changes, so a user who is already signed in is shown by the
        // direct call.
        login.CurrentUserChanged += Show;
        Show(login.CurrentUser);
    }

    /// <summary>
    /// Also runs offline, where nothing was subscribed; removing an absent handler does nothing.
    /// </summary>
    protected override void OnDestroyed() => login.CurrentUserChanged -= Show;

    private void Show(IUserInfo? info)
    {
        user.GameObject.ClearChildren();
        user.Add(new Image("interface/icons#" + StatusMenu.IconOf(userTypes.UserType)).Sized(40, 40));
        // In portrait, both kinds of label lose 26 (190 to 164, 140 to 114), just as
        // MainMenuController narrows this view from 296 to 270.
        if (info is null)
            user.Add(new Label(fontSize: 26) { Colour = InterfaceColours.Cream, SmallestSize = 22 }.Localized("Pebblecap.StatusMenu.NobodyLoggedIn")
            .For(one => one.Sized(190, 40), portrait: one => one.Sized(164, 40)));
        else user.Add(new Label(info.UserName, 26) { Colour = InterfaceColours.Cream, SmallestSize = 22, UsesEllipsis = true, Align = TextAlign.Left }
            .For(one => one.Sized(140, 40), portrait: one => one.Sized(114, 40)));
    }
}
