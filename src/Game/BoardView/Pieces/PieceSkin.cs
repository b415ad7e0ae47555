namespace Pawnhollow;

/// <summary>How a piece looks.</summary>
public record PieceSkin
{
    public bool ShowLimbs { get; init; } = true;
}
