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
        player.ValidatedPositionChanged -= OnValidatedPositionChanged;
        Player = player;
        PlayerSet.Raise(player);
        player.ValidatedPositionChanged += OnValidatedPositionChanged;
    }

    public void Unregister(BoardPiecePlayer player)
    {
        if (Player == player)
        {
            player.ValidatedPositionChanged -= OnValidatedPositionChanged;
            Player = null;
        }
        PlayerUnset.Raise(player);
    }

    private void OnValidatedPositionChanged(BoardPiecePlayer player) => PlayerValidatedPositionChanged.Raise(player);
}
