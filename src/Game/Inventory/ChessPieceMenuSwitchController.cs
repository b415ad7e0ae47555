namespace Pawnhollow;

/// <summary>While it is switched on, a tap on a button lets the child's piece become that kind.</summary>
public class ChessPieceMenuSwitchController(BoardPieceSwitcher switcher, ChessPieceMenuView menu)
{
    protected BoardPieceSwitcher Switcher => switcher;

    protected ChessPieceMenuView Menu => menu;

    public virtual bool Enabled { get; set; }
}
