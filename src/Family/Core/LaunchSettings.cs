namespace Pawnhollow.Family;

/// <summary>What the maker has decided about this game: how long a family waits for servers, what it is asked, and what services hear of it.</summary>
public sealed record LaunchSettings
{
    /// <summary>The longest time for which a family looks at the bud at the start, in seconds. Questions do not count.</summary>
    public double Timeout { get; init; } = 10;

    /// <summary>How long a child waits for its account before it plays without, in seconds.</summary>
    public double ChildTimeout { get; init; } = 4;

    /// <summary>Whether a start leads to the islands of all games at all.</summary>
    public bool ShowAppsHubAtStart { get; init; } = true;

    /// <summary>After so many starts the islands of all games are also shown to a child that is alone.</summary>
    public int StartsBeforeShowingAppsHub { get; init; } = 10;

    /// <summary>Whether several children are asked who plays when the window comes back to the front.</summary>
    public bool QuickGameProfileOnFocusEnabled { get; init; } = true;

    /// <summary>While one of these scenes is there, they are not asked.</summary>
    public IReadOnlyList<string> QuickMenuLauncherUnaffectedScenes { get; init; } = [];

    /// <summary>How many children there is room for.</summary>
    public int ProfileCapacity { get; init; } = 10;

    /// <summary>Whether what children find stays on this computer. Their account hears only who they are.</summary>
    public bool IsLocal { get; init; }

    /// <summary>Whether a child that is added where the family chooses who plays begins to play at once.</summary>
    public bool LetsNewChildPlay { get; init; } = true;

    /// <summary>How old a child is at least, in years.</summary>
    public int MinAge { get; init; } = 1;

    /// <summary>How old it is at most.</summary>
    public int MaxAge { get; init; } = 115;

    /// <summary>Which languages a parent can choose.</summary>
    public ProjectLocaleFilter LocaleFilter { get; init; } = new();

    /// <summary>Whether the pages of the account offer to log out.</summary>
    public bool LogoutEnabled { get; init; } = true;

    /// <summary>Whether they offer to delete the account.</summary>
    public bool DeleteAccountEnabled { get; init; } = true;

    /// <summary>What every request to the services tells before the kind of device.</summary>
    public IReadOnlyList<KeyValuePair<string, string>> TrackingParameters { get; init; } = [];

    /// <summary>What it tells in place of all that, unless it is empty.</summary>
    public string Tracking { get; init; } = "";

    /// <summary>Whether a child can be so old.</summary>
    public bool IsValidAge(int years) => years >= MinAge && years <= MaxAge;
}
