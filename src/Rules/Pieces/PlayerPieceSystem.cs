namespace Pawnhollow.Rules;

/// <summary>Holds the player's piece of this scene. Raises events when it is set, removed or has a new safe position.</summary>
public sealed class PlayerPieceSystem
{
    private BoardPiecePlayer? player;

    /// <summary>Null if there is none, also after it was destroyed.</summary>
    public BoardPiecePlayer? Player => player.IfAlive();

    public event Action<BoardPiecePlayer>? PlayerSet;

    /// <summary>Raised when a player's piece is destroyed, even if another one has replaced it before.</summary>
    public event Action<BoardPiecePlayer>? PlayerUnset;

    public event Action<BoardPiecePlayer>? PlayerValidatedPositionChanged;

    internal void Register(BoardPiecePlayer newPlayer)
    {
        // A piece that was hidden meanwhile is still the same.
        if (player == newPlayer) return;
        player = newPlayer;
        PlayerSet.Raise(newPlayer);
    }

    internal void Unregister(BoardPiecePlayer oldPlayer)
    {
        if (player == oldPlayer) player = null;
        PlayerUnset.Raise(oldPlayer);
    }

    internal void ReportValidatedPosition(BoardPiecePlayer moved)
    {
        if (Player == moved) PlayerValidatedPositionChanged.Raise(moved);
    }
}
