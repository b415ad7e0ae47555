using Pawnhollow.Backend;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Adapts the shared screens of the game to the school version.</summary>
public sealed class SchoolServiceLayer(Lazy<Screens> screens, CurrentProfile current, LoginAccessMode mode, UserTypeManager userTypes) : IAppContextServiceLayer
{
    public bool ShowParentAreaButton => false;

    public bool OverrideParentAreaButton => false;

    public bool ShowProfileSessionMenu => true;

    public bool UsesExternalProfile => true;

    public bool IsRequestRateAppEnabled => false;

    public string ActiveAvatar => current.Profile.Avatar;

    /// <summary>Pupils return to their greeting, adults to the selection of profiles.</summary>
    public string HomeScene => !mode.IsOffline && userTypes.UserType == UserType.Student ? nameof(Login) : nameof(MainMenu);

    public void GoToParentArea() => throw new NotSupportedException("The school version has no parent area.");

    public Task OpenProfileSessionMenu() => screens.Value.Show(new StatusMenu());

    public Task<bool> RequestRateApp() => throw new NotSupportedException("The school version never asks for a review.");
}
