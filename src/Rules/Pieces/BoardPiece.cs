namespace Pawnhollow.Rules;

/// <summary>
/// Everything that has its place on a cell of a board: the player's piece, chess pieces, animals, coins, doors. It knows its movement rules
/// and can become another kind of piece during the game.
/// </summary>
public sealed class BoardPiece : Component, IBoardPiece
{
    private List<BoardPieceMoveProvider> moveProviders = [];

    /// <summary>Raised after <see cref="Configure"/> has changed the kind of piece and replaced its body.</summary>
    public event Action? Configured;

    public BoardPieceType? Type { get; set; }

    public string PieceName { get; set; } = "";

    /// <summary>The name that maps use, such as "meadow/guard". Pieces of one kind behave alike.</summary>
    public string Kind { get; internal set; } = "";

    public string Team { get; set; } = "";

    /// <summary>
    /// The cell on which it stands for the rules. Use <see cref="UpdatePositionFromCell"/> or <see cref="UpdateCellFromPosition"/> to match
    /// it with the position of the object.
    /// </summary>
    public Cell Cell { get; set; }

    /// <summary>Whether its interactors also react to pieces that only pass over it.</summary>
    public bool Traversable { get; set; }

    /// <summary>Whether other pieces can stop on its cell.</summary>
    public bool Walkable { get; set; }

    /// <summary>
    /// Whether the player has met it and knows what it does. From then on, a cell where it would capture the player's
    /// piece gets no move marker.
    /// </summary>
    public bool IsKnownToPlayer { get; set; }

    /// <summary>Whether a trap holds it. The rules send it back and clear this.</summary>
    public bool IsTrapped { get; set; }

    /// <summary>Whether it is a friend: a piece that catches it hugs it instead of stomping on it.</summary>
    public bool IsFriend { get; set; }

    /// <summary>Whether pieces of other teams can capture it.</summary>
    public bool Eatable { get; set; }

    public bool HasMoved { get; set; }

    /// <summary>Whether the player is about to move it.</summary>
    public bool Selected { get; set; }

    /// <summary>Whether the board marks the cells that it threatens.</summary>
    public bool DisplayHint { get; set; }

    /// <summary>Names of its groups. A group acts together as soon as one member is in view.</summary>
    public IReadOnlyList<string> Fellows { get; set; } = [];

    /// <summary>The cells on which it notices other pieces. Without a sensor, it always acts.</summary>
    public BoardPieceSensor? Sensor { get; set; }

    /// <summary>The piece takes part in play up to this distance outside the view, in units; 0 if it takes part everywhere.</summary>
    public float CullingRadius { get; set; }

    /// <summary>Whether it takes part in play: enabled, and not out of view.</summary>
    public bool Interactable
    {
        get => field && (CullingRadius <= 0 || Game.Display.Camera?.Sees(GameObject.WorldPosition, CullingRadius) != false);
        set;
    } = true;

    public BoardPieceBehaviorController Behaviors { get; init; } = new();

    public IReadOnlyList<BoardPieceMoveProvider> MoveProviders
    {
        get => moveProviders;
        set => moveProviders = [.. value];
    }

    /// <summary>Rules for the cells that it threatens, shown by markers. If empty, <see cref="CanTake"/> uses the movement rules.</summary>
    public IReadOnlyList<BoardPieceMoveProvider> AttackProviders { get; set; } = [];

    /// <summary>Plays its moves and moods; null if it has none.</summary>
    public BoardPieceAnimator? Animator => GameObject.FindBelow<BoardPieceAnimator>(includeInactive: true);

    public IEnumerable<BoardPieceInteractor> Interactors => GameObject.All<BoardPieceInteractor>();

    public Mood Mood
    {
        get => Animator?.Mood ?? Mood.Calm;
        set
        {
            if (Animator is { } animator) animator.Mood = value;
        }
    }

    /// <summary>Whether it is alive, and its game object and all parents are active.</summary>
    public bool IsAwake
    {
        get
        {
            if (!IsAlive) return false;
            for (var gameObject = GameObject; gameObject is not null; gameObject = gameObject.Parent)
            {
                if (!gameObject.Active) return false;
            }
            return true;
        }
    }

    /// <summary>Turns it into another kind of piece and replaces its body. Its cell and <see cref="HasMoved"/> stay the same.</summary>
    public void Configure(BoardPieceConfig config)
    {
        Type = config.Type;
        MoveProviders = config.MoveProviders;
        AttackProviders = config.AttackProviders;
        PieceName = config.PieceName;
        Team = config.Team;
        Traversable = config.Traversable;
        Eatable = config.Eatable;
        GameObject.ClearChildren();
        foreach (var part in config.Body()) GameObject.Add(part);
        GameObject.Name = $"{PieceName}_{Team}";
        Configured.Raise();
    }

    public void AddMoveProvider(BoardPieceMoveProvider provider) => moveProviders.Add(provider);

    /// <summary>Moves the game object to the centre of <see cref="Cell"/>.</summary>
    public void UpdatePositionFromCell() => GameObject.WorldPosition = Cell.Centre;

    /// <summary>Sets <see cref="Cell"/> to the one at the position of the game object.</summary>
    public void UpdateCellFromPosition() => Cell = Cell.At(GameObject.WorldPosition);

    /// <summary>Returns the cells to which it can move, in the order of its rules. A cell may occur twice.</summary>
    public List<Cell> ComputeMoves(IBoard board, int depth = 0) => ChessUtils.Cells(this, board, moveProviders, depth);

    /// <summary>Returns the cells to which it could move if it stood on <paramref name="cell"/>.</summary>
    public List<Cell> ComputeMovesFrom(Cell cell, IBoard board)
    {
        var current = Cell;
        Cell = cell;
        try
        {
            return ComputeMoves(board);
        }
        finally
        {
            Cell = current;
        }
    }

    /// <summary>Returns the cells that it threatens by its <see cref="AttackProviders"/>.</summary>
    public List<Cell> ComputeAttacks(IBoard board, int depth = 0) => ChessUtils.Cells(this, board, AttackProviders, depth);

    /// <summary>Whether this piece could capture another piece that makes the given move.</summary>
    public bool CanTake(PieceArrival pieceArrival, Board board)
    {
        var (cell, current) = (pieceArrival.To, pieceArrival.Current);
        // The moving piece will have left its current cell, so it no longer blocks lines across that cell.
        IBoard after = current == cell ? board : new BoardWithoutPiece(board, current);
        if (Reaches(after)) return true;
        // A teammate of this piece on the target cell will be captured by the moving piece, which takes its place. So ignore the teammate.
        return board.GetPieces(cell, includeSubBoards: true).Exists(piece => piece != this && piece.Eatable && piece.Team == Team)
            && Reaches(new BoardWithoutPiece(after, cell));

        bool Reaches(IBoard one) => (AttackProviders.Count > 0 ? ComputeAttacks(one) : ComputeMoves(one)).Contains(cell);
    }

    /// <summary>Whether this piece, or another component on it, would capture a piece that makes this move, or send it back.</summary>
    public bool Threatens(PieceArrival pieceArrival, Board board) =>
        Sensor?.IsInSensors(pieceArrival.To) != false && GameObject.All<IThreat>().Any(threat => threat.Threatens(pieceArrival, board));

    /// <summary>Whether it would capture the other piece on the cell where that piece stands now.</summary>
    public bool Threatens(BoardPiece other, Board board) => Threatens(new PieceArrival(other.PieceName, other.Cell, other.Cell), board);

    public bool CanBehave(Board board) => Behaviors.CanBehave(this, board);

    /// <summary>Takes its own turn. Returns the moves that it made; none if it can't act.</summary>
    public async Task<IReadOnlyList<BoardMove>> Behave(Board board) => CanBehave(board) ? await Behaviors.Behave(this, board) : [];

    /// <summary>Called when another piece captures this one. The interactors react one after the other.</summary>
    public async Task OnEaten(BoardPiece attacker, Board board)
    {
        foreach (var interactor in Interactors.ToArray()) await interactor.React(attacker, one => one.OnEaten(attacker, board));
    }
}
