namespace Pawnhollow;

/// <summary>The result of a match.</summary>
public enum Winner
{
    /// <summary>A draw, for example by stalemate, repetition or insufficient material.</summary>
    Draw,
    White,
    Black,
}
