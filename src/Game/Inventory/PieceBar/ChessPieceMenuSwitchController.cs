/*
 * Handles taps on the piece bar by switching the player's piece, moving the highlight and making
 * both slot and piece cheer. It receives touches only after Enabled registers it with the menu.
 */
using System.Numerics;

namespace Pawnhollow;

/// <summary>While enabled, a touch on a slot changes the player's piece to that type.</summary>
public sealed class ChessPieceMenuSwitchController : IChessPieceMenuViewController
{
    private readonly BoardPieceSwitcher switcher;
    private readonly ChessPieceMenuView menu;
    private Routine? cheering;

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
        if (switcher.CurrentPiece is not { } player) return;
        if (player.PieceName != button.PieceId) switcher.SwitchPiece(button.PieceId);
        // Read back from the piece, not the slot, so the highlight shows the type it really has.
        menu.Chosen = player.PieceName;
        // Otherwise, after taps at 0 and 0.6 s, the first routine would calm the face at 1 s
        // instead of 1.6 s.
        cheering?.Stop();
        _ = button.Run(() => button.Cheer());
        cheering = player.Run(() => Cheer(player));
    }

    private static async Task Cheer(BoardPiece player)
    {
        player.Mood = Mood.Happy;
        try
        {
            await Seconds(1);
        }
        finally
        {
            if (player.IsAlive) player.Mood = Mood.Calm;
        }
    }
}
