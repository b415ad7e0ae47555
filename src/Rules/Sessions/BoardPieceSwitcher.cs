namespace Pawnhollow.Rules;

/// <summary>Knows the child's piece on a board, as what it moves there, and the moves it made.</summary>
public sealed class BoardPieceSwitcher : Component
{
    private readonly List<BoardMove> playerMoves = [];

    public event Action<BoardPiece>? PieceSwitched;

    public PieceSwitcherConfig? Config { get; set; }

    public BoardPiece? CurrentPiece { get; private set; }

    public BoardPieceConfig? CurrentConfig { get; private set; }

    /// <summary>Oldest first.</summary>
    public IReadOnlyList<BoardMove> PlayerMoves => playerMoves;

    /// <summary>Takes a piece as the child's, as it is or as the one with which everybody starts.</summary>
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
