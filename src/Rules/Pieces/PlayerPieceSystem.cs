namespace Pawnhollow.Rules;

/// <summary>Holds the player's piece of this scene, and raises an event when it has a new safe position.</summary>
public sealed class PlayerPieceSystem
{
    private BoardPiecePlayer? player;

    /// <summary>Null if there is none, also after it was destroyed.</summary>
    public BoardPiecePlayer? Player => player.IfAlive();

    public event Action<BoardPiecePlayer>? PlayerValidatedPositionChanged;

    internal void Register(BoardPiecePlayer newPlayer) => player = newPlayer;

    internal void ReportValidatedPosition(BoardPiecePlayer moved)
    {
        if (Player == moved) PlayerValidatedPositionChanged.Raise(moved);
    }
}
