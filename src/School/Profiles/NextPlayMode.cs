namespace Pawnhollow.School;

/// <summary>What the child who comes next wants to play: the story, unless it has touched the way to matches.</summary>
public sealed class NextPlayMode
{
    public bool IsMatch { get; set; }

    /// <summary>Whether the child that comes wants to play a match. Only the first one that asks is told so.</summary>
    public bool Take()
    {
        var isMatch = IsMatch;
        IsMatch = false;
        return isMatch;
    }
}
