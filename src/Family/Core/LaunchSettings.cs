namespace Pawnhollow.Family;

/// <summary>
/// The publisher's settings for this game: time limits, limits for profiles, what a family is offered, and the tracking data in requests.
/// </summary>
public sealed record LaunchSettings
{
    /// <summary>Time limit for the launch, in seconds. Time spent on questions does not count.</summary>
    public double Timeout { get; init; } = 10;

    /// <summary>How long a child waits for a profile in the account before it plays with a local one, in seconds.</summary>
    public double ChildTimeout { get; init; } = 4;

    /// <summary>Whether a launch with profiles may lead to the islands with all games. One without profiles always does.</summary>
    public bool ShowAppsHubAtStart { get; init; } = true;

    /// <summary>
    /// Number of launches before the other games are offered, and before a family with a single profile sees the islands.
    /// </summary>
    public int StartsBeforeShowingAppsHub { get; init; } = 10;

    /// <summary>Whether to ask who plays when the window returns to the foreground and there are several profiles.</summary>
    public bool QuickGameProfileOnFocusEnabled { get; init; } = true;

    /// <summary>Scenes in which returning to the window does not ask who plays.</summary>
    public IReadOnlyList<string> QuickMenuLauncherUnaffectedScenes { get; init; } = [];

    /// <summary>Number of profiles from which on a parent can't add another. Profiles that exist already always get room.</summary>
    public int ProfileCapacity { get; init; } = 10;

    /// <summary>Key under which the list of profiles is stored. Don't change it after a release: the game would not find the list of a family.</summary>
    public string ProfileManagerStorageKey { get; init; } = "Profiles";

    /// <summary>Whether progress stays on this computer. The account then stores the profiles only.</summary>
    public bool IsLocal { get; init; }

    /// <summary>Whether a profile that a parent adds on the selection screen starts to play at once.</summary>
    public bool NewProfilesStartPlaying { get; init; } = true;

    public int MinAge { get; init; } = 1;

    public int MaxAge { get; init; } = 115;

    /// <summary>The languages that a parent can select.</summary>
    public ProjectLocaleFilter LocaleFilter { get; init; } = new();

    /// <summary>Whether the account page offers to log out.</summary>
    public bool LogoutEnabled { get; init; } = true;

    /// <summary>Whether the account page offers to delete the account.</summary>
    public bool DeleteAccountEnabled { get; init; } = true;

    /// <summary>Runs when a tester deletes all local data, to delete further data of the game. Null for nothing.</summary>
    public ICommand? ClearDataCommand { get; init; }

    /// <summary>Tracking data that is sent to the services with every request, before the data about the device.</summary>
    public IReadOnlyList<KeyValuePair<string, string>> TrackingParameters { get; init; } = [];

    /// <summary>Replaces all tracking data in requests, unless it is empty.</summary>
    public string Tracking { get; init; } = "";

    /// <summary>Returns whether a child can have this age.</summary>
    public bool IsValidAge(int years) => years >= MinAge && years <= MaxAge;
}
