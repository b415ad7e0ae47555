using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>A game of the family as the launchpad shows it. Its texts stand under "launchpad_menu_", its id and what they say.</summary>
public sealed record LaunchpadAppItem(string Id, TivoroAppType AppType) : AppItem(Id)
{
    /// <summary>Of the book that opens what parents read of it.</summary>
    public required SKColor LearnMoreButtonColor { get; init; }

    /// <summary>For how old children it is, such as "5–9".</summary>
    public required string AgeSpan { get; init; }

    /// <summary>The file names of its pictures for parents, behind the address of all files.</summary>
    public IReadOnlyList<string> ScreenshotIds { get; init; } = [$"shot-{Id}-1.png", $"shot-{Id}-2.png", $"shot-{Id}-3.png"];

    /// <summary>A picture of the film about it, if there is one to be seen here.</summary>
    public string? Film { get; init; }

    /// <summary>The picture of its name.</summary>
    public string Logo => $"apps/logo-{Id}";

    /// <summary>Who lives on its island, from back to front.</summary>
    public IReadOnlyList<IslandFriend> Friends { get; init; } = [];

    /// <summary>What moves on its island.</summary>
    public IReadOnlyList<IslandPart> Moving { get; init; } = [];

    /// <summary>640 x 560, with the middle of its ground at 320, 380.</summary>
    public string Island => $"apps/island-{Id}";

    /// <summary>The icon that ships. <see cref="TivoroAppsIconsHolder"/> may know a newer one.</summary>
    public string AppIcon => $"apps/icon-{Id}";

    /// <summary>Its name in the language that is spoken now, without that of its maker. One that has none yet is another game.</summary>
    public string GetDisplayName(Texts texts) => (texts.Find(TextKey("name")) ?? texts.Get("launchpad_menu_other_app_name")).Split(" by")[0];

    /// <summary>Under which a text of it stands: "name", "description", "quote_text" or "quote_author".</summary>
    public string TextKey(string what) => $"launchpad_menu_{Id}_app_{what}";
}
