namespace Pawnhollow;

/// <summary>Remembers from one scene in the garden to the next that the friends are here, so that they don't come twice.</summary>
public sealed class Lawn
{
    public bool IsCrowded { get; set; }

    /// <summary>Says it to the one scene that follows.</summary>
    public bool Take()
    {
        var isCrowded = IsCrowded;
        IsCrowded = false;
        return isCrowded;
    }
}
