namespace Pawnhollow;

/// <summary>Puts on a piece what the child chose to wear.</summary>
public class BoardPieceOutfitter : Component
{
    /// <summary>Dresses the piece again, after it became another one.</summary>
    public virtual void Refresh()
    {
    }
}
