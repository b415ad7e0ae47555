using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>What the screens of the game ask when a school stands around it.</summary>
public sealed class SchoolServiceLayer(Lazy<Screens> screens, CurrentProfile current, LoginAccessMode mode, UserTypeManager userTypes) : IAppContextServiceLayer
{
    public bool ShowParentAreaButton => false;

    public bool OverrideParentAreaButton => false;

    public bool ShowProfileSessionMenu => true;

    public bool UsesExternalProfile => true;

    public bool IsRequestRateAppEnabled => false;

    public string FaceOfWhoPlays => current.Profile.Avatar;

    /// <summary>A pupil is greeted there, and everybody else chooses who plays.</summary>
    public string HomeScene => !mode.IsOffline && userTypes.UserType == UserType.Student ? nameof(Login) : nameof(MainMenu);

    public void GoToParentArea() => throw new NotSupportedException("Schools have no area for parents.");

    public Task OpenProfileSessionMenu() => screens.Value.Show(new StatusMenu());

    public Task<bool> RequestRateApp() => throw new NotSupportedException("Nobody at school is asked for a review.");
}
