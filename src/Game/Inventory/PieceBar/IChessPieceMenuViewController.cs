using System.Numerics;

namespace Pawnhollow;

/// <summary>Handles touches on the slots of the piece bar. Positions are those of the touch, in the world.</summary>
public interface IChessPieceMenuViewController
{
    void OnPointerDown(ChessPieceView button, Vector2 place)
    {
    }

    /// <summary>Called when a drag leaves the slot.</summary>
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
