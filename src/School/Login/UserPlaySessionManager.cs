using Pawnhollow.Backend;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Opens the scene that fits the signed-in user: the game for a pupil, the main menu for adults, and the login after a logout. Without
/// services nobody can log in, so it opens the main menu, unless <see cref="IsForPupils"/> is true.
/// </summary>
public sealed class UserPlaySessionManager(LoginAccessMode mode, ServiceAddresses addresses, UserTypeManager userTypes, LoginAccessController login,
    IProfileManager children, IProfileSessionManager sessions, CurrentProfile current)
{
    /// <summary>
    /// Whether pupils sign in on this device by themselves, so that a greeting asks who is playing. A mistake in the services file does not
    /// change that: without the greeting, every child would play the game of the signed-in pupil.
    /// </summary>
    public bool IsForPupils => userTypes.UserType == UserType.Student && (!mode.IsOffline || (addresses.Fault is not null && login.LoggedIn));

    public async Task Start()
    {
        if (IsForPupils) await sessions.Start(children.Current!);
        else await current.Reopen(nameof(MainMenu));
    }

    public async Task Quit() => await current.Reopen(nameof(Login));
}
