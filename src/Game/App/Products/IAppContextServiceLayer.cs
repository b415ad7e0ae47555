namespace Pawnhollow;

/// <summary>
/// What differs between the products (standalone, school, family) for the game's screens. School and family bind their own layer. Call a
/// method only if the property that belongs to it is true.
/// </summary>
public interface IAppContextServiceLayer : IRateApp
{
    /// <summary>Whether the screens that a child sees have a button to the area for parents.</summary>
    bool ShowParentAreaButton => false;

    /// <summary>
    /// Whether that area is outside the game. Then the button is on the title screen and calls <see cref="GoToParentArea"/>, in place of the
    /// gear in the game's own profile drawer.
    /// </summary>
    bool OverrideParentAreaButton => false;

    /// <summary>Whether the active profile has a menu, for example to log out.</summary>
    bool ShowProfileSessionMenu { get; }

    /// <summary>The avatar on the button that opens the menu of the active profile.</summary>
    string ActiveAvatar => "";

    /// <summary>Shows the menu and returns when it is closed.</summary>
    Task OpenProfileSessionMenu() => Task.CompletedTask;

    /// <summary>Whether the active profile is chosen outside the game's own profile drawer.</summary>
    bool UsesExternalProfile { get; }

    void GoToParentArea();

    /// <summary>Text key of a message for parents beside the button to their area. Null for none.</summary>
    string? ParentMessage => null;

    /// <summary>
    /// Returns whether it is unknown which child plays. Then the play button of the title calls <see cref="GoToProfiles"/> in place of the story.
    /// </summary>
    bool MustChooseProfile() => false;

    /// <summary>Shows the profiles, from which the player chooses.</summary>
    void GoToProfiles()
    {
    }

    /// <summary>The scene to which the home button of a board or a match leads.</summary>
    string HomeScene => "Title";

    /// <summary>The product's own profile button for the corner of the title screen. Null for none.</summary>
    Element? MakeProfileButton() => null;

    /// <summary>An element beside the profile button, in place of the language button. Null for the language button.</summary>
    Element? MakeIslandsButton() => null;

    /// <summary>Whether there are other games, to which the exit button in the menu of a board leads.</summary>
    bool HasOtherGames => false;

    /// <summary>Leaves the board and shows all games.</summary>
    void GoToAppsHub()
    {
    }
}
