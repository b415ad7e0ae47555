namespace Pawnhollow.School;

/// <summary>Whether the next play session is a match or, by default, the story.</summary>
public sealed class NextPlayMode
{
    public bool IsMatch { get; set; }

    /// <summary>Returns whether to play a match, and resets the choice to the story.</summary>
    public bool Take()
    {
        var isMatch = IsMatch;
        IsMatch = false;
        return isMatch;
    }
}
