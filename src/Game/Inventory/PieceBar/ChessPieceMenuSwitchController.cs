using System.Numerics;

namespace Pawnhollow;

/// <summary>While it is switched on, a touch on a seat lets the child's own piece become that kind.</summary>
public sealed class ChessPieceMenuSwitchController : IChessPieceMenuViewController
{
    private readonly BoardPieceSwitcher switcher;
    private readonly ChessPieceMenuView menu;
    private Routine? joy;

    public ChessPieceMenuSwitchController(BoardPieceSwitcher switcher, ChessPieceMenuView menu)
    {
        (this.switcher, this.menu) = (switcher, menu);
        menu.Chosen = switcher.CurrentPiece?.PieceName;
    }

    public bool Enabled
    {
        get;
        set
        {
            field = value;
            if (value) menu.AddController(this);
            else menu.RemoveController(this);
        }
    }

    public void OnPointerDown(ChessPieceView button, Vector2 place)
    {
        if (switcher.CurrentPiece is not { } leader) return;
        if (leader.PieceName != button.PieceId) switcher.SwitchPiece(button.PieceId);
        menu.Chosen = leader.PieceName;
        joy?.Stop();
        _ = button.Run(() => button.Cheer());
        joy = leader.Run(() => BeHappy(leader));
    }

    private static async Task BeHappy(BoardPiece leader)
    {
        leader.Mood = Mood.Happy;
        try
        {
            await Seconds(1);
        }
        finally
        {
            if (leader.IsAlive) leader.Mood = Mood.Calm;
        }
    }
}
