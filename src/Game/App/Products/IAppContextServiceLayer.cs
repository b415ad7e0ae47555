namespace Pawnhollow;

/// <summary>
/// What differs for the screens of the game between the game alone, the one of a school and the one in the family of games. A product
/// around the game binds one of its own. The screens call a method only when the property that belongs to it is true.
/// </summary>
public interface IAppContextServiceLayer : IRateApp
{
    /// <summary>Whether the title offers a way to what is for grown-ups.</summary>
    bool ShowParentAreaButton { get; }

    /// <summary>Whether that way leads out of the game, by <see cref="GoToParentArea"/>.</summary>
    bool OverrideParentAreaButton { get; }

    /// <summary>Whether there is a menu for the child who plays, such as one to log out.</summary>
    bool ShowProfileSessionMenu { get; }

    /// <summary>The face that opens this menu.</summary>
    string FaceOfWhoPlays => "";

    /// <summary>Shows it until the child, or a grown-up who helps it, has left it.</summary>
    Task OpenProfileSessionMenu() => Task.CompletedTask;

    /// <summary>Whether it is chosen elsewhere who plays.</summary>
    bool UsesExternalProfile { get; }

    void GoToParentArea();

    /// <summary>Where "home" leads from a board or a match.</summary>
    string HomeScene => "Title";

    /// <summary>Who plays, in the corner of the title, where the product has a button of its own for that.</summary>
    Element? MakeWhoPlays() => null;

    /// <summary>What stands beside it in place of the language.</summary>
    Element? MakeBesideWhoPlays() => null;

    /// <summary>Whether this is one of several games, to which the door in the menu of a board then leads.</summary>
    bool HasOtherGames => false;

    /// <summary>Shows all games to a child that comes out of a board.</summary>
    void GoToAppsHub()
    {
    }
}
