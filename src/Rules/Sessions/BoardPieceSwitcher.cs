namespace Pawnhollow.Rules;

/// <summary>Holds the player's piece on a board, its current kind and the moves that it made.</summary>
public sealed class BoardPieceSwitcher : Component
{
    private readonly List<BoardMove> playerMoves = [];

    public event Action<BoardPiece>? PieceSwitched;

    public PieceSwitcherConfig? Config { get; set; }

    public BoardPiece? CurrentPiece { get; private set; }

    public BoardPieceConfig? CurrentConfig { get; private set; }

    /// <summary>The oldest move comes first.</summary>
    public IReadOnlyList<BoardMove> PlayerMoves => playerMoves;

    /// <summary>
    /// Sets the player's piece. With <paramref name="configure"/>, it also becomes the kind of piece with which every player starts.
    /// </summary>
    public void SetCurrentPiece(BoardPiece? piece, bool configure)
    {
        CurrentPiece = piece;
        CurrentConfig = Config?.Default;
        if (configure && CurrentConfig is not null) piece?.Configure(CurrentConfig);
    }

    public void SwitchPiece(string name)
    {
        if (Config?.Pieces.FirstOrDefault(config => config.PieceName == name) is { } config) SwitchPiece(config);
    }

    public void SwitchPiece(BoardPieceConfig config)
    {
        if (CurrentPiece is null || CurrentPiece.PieceName == config.PieceName) return;
        CurrentPiece.Configure(config);
        CurrentConfig = config;
        PieceSwitched.Raise(CurrentPiece);
    }

    public void AddMove(BoardMove move) => playerMoves.Add(move);

    public void RemoveMove(BoardMove move) => playerMoves.Remove(move);
}
