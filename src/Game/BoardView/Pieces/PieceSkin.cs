namespace Pawnhollow;

/// <summary>The appearance of a piece's puppet.</summary>
public sealed record PieceSkin
{
    /// <summary>Colour scheme of a side, such as "night"; null for the original colours.</summary>
    public string? Colours { get; init; }

    /// <summary>Name of the outfit, such as "pirate"; null for the default clothes.</summary>
    public string? Outfit { get; init; }

    /// <summary>Whether arms and feet are shown.</summary>
    public bool ShowLimbs { get; init; } = true;
}
