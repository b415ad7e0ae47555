namespace Pawnhollow;

/// <summary>Dresses the body of a piece.</summary>
public class BoardPieceSkinner : Component
{
    public virtual void ApplySkin(PieceSkin skin)
    {
    }
}
