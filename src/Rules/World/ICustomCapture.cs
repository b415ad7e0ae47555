namespace Pawnhollow.Rules;

/// <summary>A component of a piece that catches the child's in a way of its own, such as with a pinch, and lets it go again.</summary>
public interface ICustomCapture
{
    /// <summary>Plays it out. At its end the piece stands where it came from, and the catcher where it stood before its turn.</summary>
    Task Catch(BoardPiece caught, Cell from);
}
