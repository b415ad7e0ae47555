namespace Pawnhollow.School;

/// <summary>What the child who comes next wants to play: the story, unless it has touched the way to matches.</summary>
public sealed class NextPlay
{
    public bool IsMatch { get; set; }

    /// <summary>Says it to the one child that comes.</summary>
    public bool Take()
    {
        var isMatch = IsMatch;
        IsMatch = false;
        return isMatch;
    }
}
