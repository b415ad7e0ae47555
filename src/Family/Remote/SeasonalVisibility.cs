namespace Pawnhollow.Family;

/// <summary>Shows or hides the child objects of its object by season, such as a snowman in winter.</summary>
public sealed class SeasonalVisibility : Component
{
    [Inject] private readonly SeasonalityManager seasons = null!;

    /// <summary>Configuration key of the season to check.</summary>
    public string SeasonalityKey { get; init; } = SeasonalityManager.Launchpad;

    /// <summary>Keys of seasons in which the child objects are hidden. Overrides the other properties.</summary>
    public IReadOnlyList<string> HideDuring { get; init; } = [];

    /// <summary>Keys of seasons in which the child objects are shown.</summary>
    public IReadOnlyList<string> ShowDuring { get; init; } = [];

    /// <summary>Whether the child objects are shown at all other times.</summary>
    public bool IsDefaultEnabled { get; init; } = true;

    protected override void OnStarted() => _ = Run(async () =>
    {
        var isSeason = await seasons.FetchSeason<LaunchpadSeason>(SeasonalityKey) is { IsEmpty: false };
        var isSeen = isSeason && HideDuring.Contains(SeasonalityKey) ? false
            : isSeason && ShowDuring.Contains(SeasonalityKey) || IsDefaultEnabled;
        foreach (var child in GameObject.Children.ToArray()) child.Active = isSeen;
    });
}
