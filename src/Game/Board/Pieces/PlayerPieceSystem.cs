namespace Pawnhollow;

/// <summary>Knows the child's piece in this scene and tells when it comes, goes and is safe somewhere new.</summary>
public sealed class PlayerPieceSystem
{
    private readonly Handlers<BoardPiecePlayer> playerSet = new();
    private readonly Handlers<BoardPiecePlayer> playerUnset = new();
    private readonly Handlers<BoardPiecePlayer> playerValidatedPositionChanged = new();

    public BoardPiecePlayer? Player { get; private set; }

    public event Action<BoardPiecePlayer> PlayerSet
    {
        add => playerSet.Add(value);
        remove => playerSet.Remove(value);
    }

    public event Action<BoardPiecePlayer> PlayerUnset
    {
        add => playerUnset.Add(value);
        remove => playerUnset.Remove(value);
    }

    public event Action<BoardPiecePlayer> PlayerValidatedPositionChanged
    {
        add => playerValidatedPositionChanged.Add(value);
        remove => playerValidatedPositionChanged.Remove(value);
    }

    public void Register(BoardPiecePlayer player)
    {
        player.ValidatedPositionChanged -= playerValidatedPositionChanged.Raise;
        Player = player;
        playerSet.Raise(player);
        player.ValidatedPositionChanged += playerValidatedPositionChanged.Raise;
    }

    public void Unregister(BoardPiecePlayer player)
    {
        if (Player == player)
        {
            player.ValidatedPositionChanged -= playerValidatedPositionChanged.Raise;
            Player = null;
        }
        playerUnset.Raise(player);
    }
}
