namespace Pawnhollow;

/// <summary>Who has won a match.</summary>
public enum Winner
{
    /// <summary>It was a draw: a stalemate, a position that came back again and again, or too little left to win.</summary>
    Nobody,
    White,
    Black,
}
