using SkiaSharp;

namespace Pawnhollow.School;

/// <summary>Look and sound of the main menu, chosen by the publisher.</summary>
public sealed record MainMenuSettings
{
    /// <summary>Name of the picture with the title of the game. The login screens show it, too.</summary>
    public string Title { get; init; } = "interface/name";

    /// <summary>Colour that is multiplied with the board on which the profiles stand.</summary>
    public SKColor BoardColour { get; init; } = SKColors.White;

    /// <summary>Creates an element that is shown behind all others. Null for none.</summary>
    public Func<Element>? Decor { get; init; }

    /// <summary>Name of the sound that is played when a game starts. Null for none.</summary>
    public string? StartSound { get; init; }

    public float StartVolume { get; init; } = 0.5f;
}
