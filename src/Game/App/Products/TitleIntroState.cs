namespace Pawnhollow;

/// <summary>Remembers from one scene in the garden to the next that the friends are here, so that they don't come twice.</summary>
public sealed class TitleIntroState
{
    public bool IsCrowded { get; set; }

    /// <summary>Whether the friends are here. Only the next scene that asks is told so.</summary>
    public bool Consume()
    {
        var isCrowded = IsCrowded;
        IsCrowded = false;
        return isCrowded;
    }
}
