namespace Pawnhollow.Shelf;

/// <summary>Takes seats out of the bar with the child's pieces and puts them back, to see how it looks without them.</summary>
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
