namespace Pawnhollow.Rules;

/// <summary>Holds the player's piece of this scene, and raises an event when it has a new safe position.</summary>
public sealed class PlayerPieceSystem
{
    public BoardPiecePlayer? Player { get; private set; }

    public event Action<BoardPiecePlayer>? PlayerValidatedPositionChanged;

    public void Register(BoardPiecePlayer player) => Player = player;

    public void Unregister(BoardPiecePlayer player)
    {
        if (Player == player) Player = null;
    }

    internal void ReportValidatedPosition(BoardPiecePlayer player)
    {
        if (Player == player) PlayerValidatedPositionChanged.Raise(player);
    }
}
