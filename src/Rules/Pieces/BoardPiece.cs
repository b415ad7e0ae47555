namespace Pawnhollow.Rules;

/// <summary>
/// All that stands on a cell of a board: the child's king, chess pieces, animals, coins, doors. It knows how
/// it moves, and it can become another piece while the game runs.
/// </summary>
public sealed class BoardPiece : Component, IBoardPiece
{
    private List<BoardPieceMoveProvider> moveProviders = [];

    /// <summary>It has become another kind of piece and has another body.</summary>
    public event Action? Configured;

    public BoardPieceType? Type { get; set; }

    public string PieceName { get; set; } = "";

    /// <summary>What maps call it, such as "meadow/guard". Those of one kind behave alike.</summary>
    public string Kind { get; internal set; } = "";

    public string Team { get; set; } = "";

    /// <summary>Where it stands. The rules keep it; see <see cref="UpdatePositionFromCell"/> and its counterpart.</summary>
    public Cell Cell { get; set; }

    /// <summary>It reacts also to those who only pass over it.</summary>
    public bool Traversable { get; set; }

    /// <summary>Others can stop on its cell.</summary>
    public bool Walkable { get; set; }

    /// <summary>
    /// Whether the child has met it and knows what it does. From then on no flower invites the child's piece to where this one would catch
    /// it.
    /// </summary>
    public bool IsKnownToPlayer { get; set; }

    /// <summary>A trap has swallowed it, until the rules of play bring it back.</summary>
    public bool IsTrapped { get; set; }

    /// <summary>A piece that catches it hugs it.</summary>
    public bool IsFriend { get; set; }

    public bool Eatable { get; set; }

    public bool HasMoved { get; set; }

    /// <summary>The child is about to move it.</summary>
    public bool Selected { get; set; }

    /// <summary>The board shows where it could go next.</summary>
    public bool DisplayHint { get; set; }

    /// <summary>Groups that act together as soon as one of them is in view.</summary>
    public IReadOnlyList<string> Fellows { get; set; } = [];

    /// <summary>Where it notices others; without one it always takes part.</summary>
    public BoardPieceSensor? Sensor { get; set; }

    /// <summary>How far it reaches around its place, to tell whether it is in view; 0 when that does not matter.</summary>
    public float CullingRadius { get; set; }

    /// <summary>Whether it takes part in what happens: switched on, and not out of view.</summary>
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

    /// <summary>Which cells it threatens, as far as that is shown.</summary>
    public IReadOnlyList<BoardPieceMoveProvider> AttackProviders { get; set; } = [];

    /// <summary>What shows its moves and moods.</summary>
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

    /// <summary>Whether it is there: alive, and nothing above it sleeps.</summary>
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

    /// <summary>Becomes another kind of piece. Where it stands and whether it has moved stays.</summary>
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

    /// <summary>Steps to the middle of its cell.</summary>
    public void UpdatePositionFromCell() => GameObject.WorldPosition = Cell.Centre;

    /// <summary>Takes the cell over which it stands.</summary>
    public void UpdateCellFromPosition() => Cell = Cell.At(GameObject.WorldPosition);

    /// <summary>Where it may move, in the order of its rules; a cell can come up twice.</summary>
    public List<Cell> ComputeMoves(IBoard board, int depth = 0) => ChessUtils.Cells(this, board, moveProviders, depth);

    /// <summary>Where it could move next if it stood there.</summary>
    public List<Cell> ComputeMovesFrom(Cell place, IBoard board)
    {
        var now = Cell;
        Cell = place;
        try
        {
            return ComputeMoves(board);
        }
        finally
        {
            Cell = now;
        }
    }

    /// <summary>Which cells it threatens.</summary>
    public List<Cell> ComputeAttacks(IBoard board, int depth = 0) => ChessUtils.Cells(this, board, AttackProviders, depth);

    /// <summary>Whether it could take a piece that stands there.</summary>
    public bool CanTake(Cell cell, Board board)
    {
        if (Reaches(board)) return true;
        // A piece that takes a fellow stands in his place.
        return board.GetPieces(cell, includeSubBoards: true).Exists(piece => piece != this && piece.Eatable && piece.Team == Team)
            && Reaches(new BoardWithoutPiece(board, cell));

        bool Reaches(IBoard one) => (AttackProviders.Count > 0 ? ComputeAttacks(one) : ComputeMoves(one)).Contains(cell);
    }

    /// <summary>Whether another piece that stops there would be caught by this one, or by something on it.</summary>
    public bool Threatens(PieceArrival pieceArrival, Board board) =>
        Sensor?.IsInSensors(pieceArrival.To) != false && GameObject.All<IThreat>().Any(threat => threat.Threatens(pieceArrival, board));

    /// <summary>Whether another piece would be caught where it is.</summary>
    public bool Threatens(BoardPiece other, Board board) => Threatens(new PieceArrival(other.PieceName, other.Cell, other.Cell), board);

    public bool CanBehave(Board board) => Behaviors.CanBehave(this, board);

    /// <summary>Takes its own turn. Returns what it did, which is nothing when it can't.</summary>
    public async Task<IReadOnlyList<BoardMove>> Behave(Board board) => CanBehave(board) ? await Behaviors.Behave(this, board) : [];

    /// <summary>Another piece takes it: everything on it reacts, one after the other.</summary>
    public async Task OnEaten(BoardPiece by, Board board)
    {
        foreach (var interactor in Interactors.ToArray()) await interactor.React(by, one => one.OnEaten(by, board));
    }
}
