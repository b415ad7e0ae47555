namespace Pawnhollow.Shelf;

/// <summary>Shows and hides slots of the piece bar, to check its layout.</summary>
public sealed class DebugPanel(ChessPieceMenuView pieceSwitcher) : Component
{
    public void TogglePawn(bool isThere) => SetSeat("p", isThere);

    public void ToggleRook(bool isThere) => SetSeat("r", isThere);

    public void ToggleBishop(bool isThere) => SetSeat("b", isThere);

    public void ToggleKnight(bool isThere) => SetSeat("n", isThere);

    public void ToggleKing(bool isThere) => SetSeat("k", isThere);

    public void ToggleQueen(bool isThere) => SetSeat("q", isThere);

    private void SetSeat(string id, bool isThere)
    {
        if (pieceSwitcher.GetChessPieceView(id) is { } seat) seat.GameObject.Active = isThere;
    }
}
