namespace Pawnhollow.Rules;

/// <summary>Knows the child's piece in this scene and tells when it comes, goes and is safe somewhere new.</summary>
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
