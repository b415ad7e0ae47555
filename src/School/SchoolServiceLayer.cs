using Pawnhollow.Backend;

namespace Pawnhollow.School;

/// <summary>Adapts the shared screens of the game to the school version.</summary>
public sealed class SchoolServiceLayer(Screens screens, CurrentProfile current, LoginAccessMode mode, ILoginAccessController login,
    UserPlaySessionManager playSessions) : IAppContextServiceLayer
{
    public bool ShowProfileSessionMenu => true;

    public bool UsesExternalProfile => true;

    public bool IsRequestRateAppEnabled => false;

    public string ActiveAvatar => current.Profile.Avatar;

    /// <summary>
    /// The scene after a game: for pupils the greeting in the login scene, for adults the selection of profiles. If the school has a login and
    /// no user is signed in, the login.
    /// </summary>
    public string HomeScene =>
        playSessions.IsForPupils || (!mode.IsOffline && !login.LoggedIn) ? nameof(Login) : nameof(MainMenu);

    public void GoToParentArea() => throw new NotSupportedException("The school version has no parent area.");

    public Task OpenProfileSessionMenu() => screens.Show(new StatusMenu());

    public Task<bool> RequestRateApp() => throw new NotSupportedException("The school version never asks for a review.");
}
