using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>A game as the launchpad shows it. The keys of its texts begin with "launchpad_menu_" and its id.</summary>
public sealed record LaunchpadAppItem(string Id, TivoroAppType AppType) : AppItem(Id)
{
    /// <summary>Accent colour in the information for parents, such as of the age tag.</summary>
    public required SKColor LearnMoreButtonColor { get; init; }

    /// <summary>Recommended age range, such as "5–9".</summary>
    public required string AgeSpan { get; init; }

    /// <summary>File names of the pictures for parents, relative to the address of the file server.</summary>
    public IReadOnlyList<string> ScreenshotIds { get; init; } = [$"shot-{Id}-1.png", $"shot-{Id}-2.png", $"shot-{Id}-3.png"];

    /// <summary>Preview picture of the film about the game. Null if there is no film.</summary>
    public string? Film { get; init; }

    /// <summary>Picture of the game's name.</summary>
    public string Logo => $"apps/logo-{Id}";

    /// <summary>Characters on the island, from back to front.</summary>
    public IReadOnlyList<IslandCharacter> Characters { get; init; } = [];

    /// <summary>Animated parts of the island.</summary>
    public IReadOnlyList<IslandPart> AnimatedParts { get; init; } = [];

    /// <summary>Picture of the island, 640 x 560, with the middle of its ground at (320, 380).</summary>
    public string Island => $"apps/island-{Id}";

    /// <summary>The icon that ships with this game. <see cref="TivoroAppsIconsHolder"/> may have a newer one.</summary>
    public string AppIcon => $"apps/icon-{Id}";

    /// <summary>Returns the name in the current language, without the publisher's, or a general name if there is none yet.</summary>
    public string GetDisplayName(Texts texts) => (texts.Find(TextKey("name")) ?? texts.Get("launchpad_menu_other_app_name")).Split(" by")[0];

    /// <summary>Returns the key of a text: "name", "description", "quote_text" or "quote_author".</summary>
    public string TextKey(string what) => $"launchpad_menu_{Id}_app_{what}";
}
