namespace Pawnhollow.Family;

/// <summary>Shows or hides what lies in its object while there is a season, such as the snowman, or the sun that melts him.</summary>
public sealed class SeasonalVisibility : Component
{
    [Inject] private readonly SeasonalityManager seasons = null!;

    /// <summary>The season that counts here, by its name in the configuration.</summary>
    public string SeasonalityKey { get; init; } = SeasonalityManager.Launchpad;

    /// <summary>The seasons in which it is hidden. That goes before all else.</summary>
    public IReadOnlyList<string> HideDuring { get; init; } = [];

    /// <summary>The seasons in which it is shown.</summary>
    public IReadOnlyList<string> ShowDuring { get; init; } = [];

    /// <summary>Whether it is seen at all other times.</summary>
    public bool IsDefaultEnabled { get; init; } = true;

    protected override void OnStarted() => _ = Run(async () =>
    {
        var isSeason = await seasons.FetchSeason<LaunchpadSeason>(SeasonalityKey) is { IsEmpty: false };
        var isSeen = isSeason && HideDuring.Contains(SeasonalityKey) ? false
            : isSeason && ShowDuring.Contains(SeasonalityKey) || IsDefaultEnabled;
        foreach (var child in GameObject.Children.ToArray()) child.Active = isSeen;
    });
}
