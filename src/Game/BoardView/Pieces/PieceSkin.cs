namespace Pawnhollow;

/// <summary>How the puppet of a piece looks.</summary>
public record PieceSkin
{
    /// <summary>The colours of a side, such as "night"; null for those in which it was drawn.</summary>
    public string? Colours { get; init; }

    /// <summary>What it wears, such as "pirate"; null for its own clothes.</summary>
    public string? Outfit { get; init; }

    /// <summary>Whether one sees its arms and feet.</summary>
    public bool ShowLimbs { get; init; } = true;
}
