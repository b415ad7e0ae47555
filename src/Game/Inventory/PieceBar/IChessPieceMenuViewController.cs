using System.Numerics;

namespace Pawnhollow;

/// <summary>Takes what the child does with the buttons of the chess-piece menu. The places are those of the finger, in the world.</summary>
public interface IChessPieceMenuViewController
{
    void OnPointerDown(ChessPieceView button, Vector2 place)
    {
    }

    /// <summary>A finger that holds the button has left it.</summary>
    void OnBeginDrag(ChessPieceView button, Vector2 place)
    {
    }

    void OnDrag(ChessPieceView button, Vector2 place)
    {
    }

    void OnEndDrag(ChessPieceView button, Vector2 place)
    {
    }
}
