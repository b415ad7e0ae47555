/*
 * Tells the game which menus a school offers. The parent area and the rating request are switched
 * off and their methods throw, so callers must check ShowParentAreaButton and
 * IsRequestRateAppEnabled first.
 */
using Pawnhollow.Sync;

namespace Pawnhollow.Account;

/// <summary>What the screens of the game ask when a school stands around it.</summary>
public sealed class SchoolServiceLayer(Lazy<Screens> screens, CurrentProfile current) : IAppContextServiceLayer
{
    public bool ShowParentAreaButton => false;

    public bool OverrideParentAreaButton => false;

    public bool ShowProfileSessionMenu => true;

    public bool UsesExternalProfile => true;

    public bool IsRequestRateAppEnabled => false;

    public string FaceOfWhoPlays => current.Profile.Avatar;

    public void GoToParentArea() => throw new NotSupportedException("Schools have no area for parents.");

    /// <summary>
    /// The screens are resolved only here, when the menu is first opened.
    /// </summary>
    public Task OpenProfileSessionMenu() => screens.Value.Show(new StatusMenu());

    public Task<bool> RequestRateApp() => throw new NotSupportedException("Nobody at school is asked for a review.");
}
