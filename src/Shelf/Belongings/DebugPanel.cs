/*
 * Each toggle passes its fixed piece id to one shared method, which looks up the slot in the menu
 * view and switches its game object on or off.
 */
namespace Pawnhollow.Shelf;

/// <summary>Shows and hides slots of the piece bar, to check its layout.</summary>
public sealed class DebugPanel(ChessPieceMenuView pieceSwitcher) : Component
{
    public void TogglePawn(bool visible) => SetSlot("p", visible);

    public void ToggleRook(bool visible) => SetSlot("r", visible);

    public void ToggleBishop(bool visible) => SetSlot("b", visible);

    public void ToggleKnight(bool visible) => SetSlot("n", visible);

    public void ToggleKing(bool visible) => SetSlot("k", visible);

    public void ToggleQueen(bool visible) => SetSlot("q", visible);

    private void SetSlot(string id, bool visible)
    {
        // When the lookup returns null, nothing happens, so toggling a piece without a slot has no
        // effect.
        if (pieceSwitcher.GetChessPieceView(id) is { } slot) slot.GameObject.Active = visible;
    }
}
