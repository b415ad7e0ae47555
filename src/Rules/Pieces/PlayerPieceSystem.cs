namespace Pawnhollow.Rules;

/// <summary>Holds the player's piece of this scene. Raises events when it is set, removed or has a new safe position.</summary>
public sealed class PlayerPieceSystem
{
    public BoardPiecePlayer? Player { get; private set; }

    public event Action<BoardPiecePlayer>? PlayerSet;

    public event Action<BoardPiecePlayer>? PlayerUnset;

    public event Action<BoardPiecePlayer>? PlayerValidatedPositionChanged;

    public void Register(BoardPiecePlayer player)
    {
        Player = player;
        PlayerSet.Raise(player);
    }

    public void Unregister(BoardPiecePlayer player)
    {
        if (Player == player) Player = null;
        PlayerUnset.Raise(player);
    }

    internal void ReportValidatedPosition(BoardPiecePlayer player)
    {
        if (Player == player) PlayerValidatedPositionChanged.Raise(player);
    }
}
