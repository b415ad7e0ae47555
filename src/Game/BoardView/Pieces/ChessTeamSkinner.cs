namespace Pawnhollow;

/// <summary>The looks of a whole team, one for each letter of a chess piece.</summary>
public class ChessTeamSkinner
{
    /// <param name="up">Whether a pawn is seen from behind, as it walks up the board.</param>
    public virtual void SkinPiece(Thing piece, string pieceName, bool up = false)
    {
    }
}
