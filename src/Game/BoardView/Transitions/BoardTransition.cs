using SkiaSharp;

namespace Pawnhollow;

/// <summary>How the child's piece comes from one board to another, or to another cell of the same one, behind a fade.</summary>
public sealed record BoardTransition
{
    /// <summary>Almost black, as the night is in this world.</summary>
    private static readonly SKColor Night = new(0x2a, 0x16, 0x30);

    /// <summary>The piece goes along; otherwise it vanishes, and the other board has one of its own.</summary>
    public bool KeepCurrentPlayer { get; init; }

    /// <summary>What was drawn of the board that is left stays there.</summary>
    public bool KeepLayerFromActive { get; init; }

    /// <summary>Whether the board that is left is a part of the one around it from then on.</summary>
    public bool FromComposite { get; init; }

    /// <summary>The same for the board that is entered.</summary>
    public bool ToComposite { get; init; }

    /// <summary>Shows the board that is entered.</summary>
    public bool ActiveLayerTo { get; init; }

    /// <summary>Seconds until the screen is covered.</summary>
    public double FadeInDuration { get; init; } = 0.5;

    /// <summary>Seconds for which it stays so.</summary>
    public double FadeDuration { get; init; }

    /// <summary>Seconds until everything is seen again.</summary>
    public double FadeOutDuration { get; init; } = 1;

    public SKColor Colour { get; init; } = Night;

    public AudioEvent? Audio { get; init; }
}
