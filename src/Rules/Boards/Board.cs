using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Rules;

/// <summary>
/// Squares on which pieces stand. Boards lie inside boards: a composite one is part of the board around it, a separate
/// one is entered, like a battle or a house. All boards of a map share one grid.
/// </summary>
/// <remarks>
/// Its object has the children "Layers", with one container for each layer, "SubBoards", and "Rulers", where the rules
/// of play are. Every question visits the board's own pieces first, then the boards inside it, in their order.
/// </remarks>
public sealed class Board : Component, IBoard
{
    private static readonly HashSet<Cell> NoCells = [];

    private readonly List<Board> subBoards = [];
    private readonly List<BoardPiece> pieces = [];
    private HashSet<Cell>? cells;

    public event Action<BoardTouch>? CellTouched;

    /// <summary>After the second <see cref="CellTouched"/> of a double tap.</summary>
    public event Action<BoardTouch>? CellDoubleTouched;

    public event Action<Board>? BoardAdded;

    public event Action<Board>? BoardRemoved;

    public event Action<PieceOnBoard>? PieceAdded;

    /// <summary>On the board that was asked to remove the piece; it names the board that held it.</summary>
    public event Action<PieceOnBoard>? PieceRemoved;

    [Self(Optional = true)] public BoardController? Controller { get; set; }

    /// <summary>The rulers of this board, in their order.</summary>
    public IEnumerable<BoardRuler> Rulers => GameObject.Child("Rulers")?.AllBelow<BoardRuler>() ?? [];

    /// <summary>The first ruler of this board; mostly there is only one.</summary>
    public BoardRuler? Ruler => Rulers.FirstOrDefault();

    /// <summary>The board of which this one is a part; none for the outermost.</summary>
    public Board? Parent { get; private set; }

    public Board Root => Parent?.Root ?? this;

    public bool IsRoot => Parent is null;

    public IReadOnlyList<Board> SubBoards => subBoards;

    /// <summary>Itself and all boards inside it.</summary>
    public IEnumerable<Board> SelfAndSubBoards => subBoards.SelectMany(board => board.SelfAndSubBoards).Prepend(this);

    /// <summary>Those who stand directly on this board, not on one inside it.</summary>
    public IReadOnlyList<BoardPiece> Pieces => pieces;

    /// <summary>A house or a cave: showing and hiding the boards around it never reaches it.</summary>
    public bool Interior { get; init; }

    /// <summary>The squares painted on this very board. <see cref="Cells"/> is what counts for play.</summary>
    public IReadOnlyCollection<Cell> Navigation
    {
        get;
        set
        {
            field = value;
            ForgetCells();
        }
    } = [];

    /// <summary>Whether it is part of the board around it for play.</summary>
    public bool Composite
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            ForgetCells();
        }
    }

    /// <summary>Whether pieces may stand here. A composite board follows the one around it.</summary>
    public bool Navigable
    {
        get;
        set
        {
            field = IsPart ? Parent!.Navigable : value;
            if (IsPart) return;
            foreach (var board in subBoards.Where(board => board.Composite)) board.Navigable = value;
        }
    } = true;

    /// <summary>The board to which this one belongs for play: itself, or the nearest around it that is no mere part.</summary>
    public Board PlayBoard => IsPart ? Parent!.PlayBoard : this;

    /// <summary>
    /// The squares of the board and of all boards that are part of it; a part has none of its own. The set never changes:
    /// when the squares do, there is a new one.
    /// </summary>
    public IReadOnlySet<Cell> Cells => IsPart ? NoCells : cells ??= [.. OwnCells()];

    private bool IsPart => Composite && Parent is not null;

    /// <summary>Puts a board inside this one; its object moves along and keeps its place in the world.</summary>
    public void AddBoard(Board board)
    {
        if (!subBoards.Contains(board)) subBoards.Add(board);
        board.Parent = this;
        board.GameObject.MoveTo(Container("SubBoards"));
        ForgetCells();
        BoardAdded.Raise(board);
    }

    /// <summary>It is no longer one of those inside this board, though it keeps its place in the world and remembers where it was.</summary>
    public void RemoveBoard(Board board)
    {
        if (!subBoards.Remove(board)) return;
        ForgetCells();
        BoardRemoved.Raise(board);
    }

    /// <summary>Puts a piece on this board, below the container of the layer on which it is drawn.</summary>
    public void AddPiece(BoardPiece piece)
    {
        if (pieces.Contains(piece))
            throw new ArgumentException($"The piece '{piece.GameObject.Name}' is already contained in the board '{GameObject.Name}'");
        pieces.Add(piece);
        if (piece.GameObject.FindBelow<IOnLayer>()?.Layer is { } layer && GameObject.Child($"Layers/{layer.Name}") is { } container)
            piece.GameObject.MoveTo(container);
        PieceAdded.Raise(new PieceOnBoard(this, piece));
    }

    /// <summary>Takes a piece off this board or a part of it. Its object stays where it is.</summary>
    public void RemovePiece(BoardPiece piece)
    {
        if (GetContainer(piece, includeSubBoards: false) is not { } container)
            throw new ArgumentException($"The piece '{piece.GameObject.Name}' is not contained in the board '{GameObject.Name}'");
        container.pieces.Remove(piece);
        PieceRemoved.Raise(new PieceOnBoard(container, piece));
    }

    /// <summary>Whether the piece stands on this board or on a part of it.</summary>
    public bool ContainsPiece(BoardPiece piece) => GetContainer(piece, includeSubBoards: false) is not null;

    /// <summary>The board whose own piece it is.</summary>
    public Board? GetContainer(BoardPiece piece, bool includeSubBoards = true)
    {
        if (pieces.Contains(piece)) return this;
        foreach (var board in Inside(includeSubBoards))
        {
            if (board.GetContainer(piece, includeSubBoards) is { } container) return container;
        }
        return null;
    }

    /// <summary>The board to which the cell belongs: this one first, then those inside it.</summary>
    public Board? GetContainer(Cell cell, bool includeSubBoards = true)
    {
        if (Cells.Contains(cell)) return this;
        foreach (var board in Inside(includeSubBoards))
        {
            if (board.GetContainer(cell, includeSubBoards) is { } container) return container;
        }
        return null;
    }

    public bool ContainsCell(Cell cell, bool includeSubBoards = false) =>
        Cells.Contains(cell)
        || includeSubBoards && subBoards.Exists(board => !board.Composite && board.ContainsCell(cell, includeSubBoards: true));

    /// <summary>Whether a piece may stand on the cell.</summary>
    public bool IsNavigableCell(Cell cell, bool includeSubBoards = false)
    {
        if (Navigable && Cells.Contains(cell)) return true;
        if (!includeSubBoards) return false;
        foreach (var board in subBoards)
        {
            if (board.IsNavigableCell(cell, includeSubBoards: true)) return true;
        }
        return false;
    }

    /// <summary>The first piece on the cell that is awake: what was taken there before does not hide it.</summary>
    public BoardPiece? GetPiece(Cell cell, bool includeSubBoards = false, BoardPieceType? type = null)
    {
        if (pieces.Find(piece => piece.Cell == cell && (type is null || piece.Type == type) && piece.IsAwake) is { } piece) return piece;
        foreach (var board in Inside(includeSubBoards))
        {
            if (board.GetPiece(cell, includeSubBoards, type) is { } inside) return inside;
        }
        return null;
    }

    /// <summary>Everybody who is awake on the cell.</summary>
    public List<BoardPiece> GetPieces(Cell cell, bool includeSubBoards = false, BoardPieceType? type = null) =>
        Collect(includeSubBoards, piece => piece.Cell == cell && (type is null || piece.Type == type), []);

    /// <summary>Everybody who is awake.</summary>
    public List<BoardPiece> GetPieces(bool includeSubBoards = false, BoardPieceType? type = null) =>
        Collect(includeSubBoards, piece => type is null || piece.Type == type, []);

    /// <summary>Those who share a group with one of these names and are not among the pieces yet.</summary>
    public List<BoardPiece> GetFellows(IReadOnlyCollection<BoardPiece> known, bool includeSubBoards, IReadOnlyCollection<string> fellows) =>
        Collect(includeSubBoards, piece => !known.Contains(piece) && piece.Fellows.Any(fellows.Contains), []);

    /// <summary>Whether one sees what is drawn of it. Who stands on a hidden board sleeps.</summary>
    public bool IsShown => Container("Layers").Active;

    /// <summary>Shows or hides what is drawn of the board and its parts, and of all boards inside it when asked.</summary>
    public void Show(bool value, bool includeSubBoards = false, params Board[] except)
    {
        Container("Layers").Active = value;
        foreach (var board in Inside(includeSubBoards))
        {
            if (!board.Interior && !except.Contains(board)) board.Show(value, includeSubBoards, except);
        }
    }

    /// <summary>Tells everybody that the child touched the board.</summary>
    public void Touch(Vector2 point, int clicks = 1)
    {
        CellTouched.Raise(new BoardTouch(this, point));
        if (clicks == 2) CellDoubleTouched.Raise(new BoardTouch(this, point));
    }

    protected override void OnCreated()
    {
        foreach (var area in new[] { new TouchArea(new Ground(this)) { Order = -2 }, new TouchArea(new Heads(this)) { Order = -1 } })
        {
            area.Pressed += touch => Touch(touch.WorldStart, touch.Clicks);
            GameObject.Add(area);
        }
    }

    bool IBoard.CanStandOn(Cell cell) => IsNavigableCell(cell, includeSubBoards: true);

    bool IBoard.IsOnSeparateBoard(Cell cell) => !Cells.Contains(cell) && IsNavigableCell(cell, includeSubBoards: true);

    bool IBoard.Contains(IBoardPiece piece) => GetContainer((BoardPiece)piece) is not null;

    void IBoard.AddOccupants(Cell cell, ref CellOccupants occupants) => Look(cell, PlayBoard, ref occupants);

    private void Look(Cell cell, Board home, ref CellOccupants occupants)
    {
        foreach (var piece in pieces)
        {
            if (piece.Cell == cell && piece.IsAwake) occupants.Add(piece, PlayBoard != home);
        }
        foreach (var board in subBoards) board.Look(cell, home, ref occupants);
    }

    private List<BoardPiece> Collect(bool includeSubBoards, Func<BoardPiece, bool> fits, List<BoardPiece> found)
    {
        foreach (var piece in pieces)
        {
            if (fits(piece) && piece.IsAwake) found.Add(piece);
        }
        foreach (var board in Inside(includeSubBoards)) board.Collect(includeSubBoards, fits, found);
        return found;
    }

    private IEnumerable<Board> Inside(bool separateToo) => separateToo ? subBoards : subBoards.Where(board => board.Composite);

    private IEnumerable<Cell> OwnCells() =>
        Navigation.Concat(subBoards.Where(board => board.Composite).SelectMany(board => board.OwnCells()));

    private void ForgetCells()
    {
        for (var board = this; board is not null; board = board.Parent) board.cells = null;
    }

    private GameObject Container(string name)
    {
        if (GameObject.Child(name) is { } found) return found;
        var container = new GameObject(name);
        GameObject.Add(container);
        return container;
    }

    /// <summary>Where the board can be touched: on the cells that it has now.</summary>
    private sealed class Ground(Board board) : Area
    {
        public override SKRect Bounds => Now.Bounds;

        private Area Now => Cells(board.Cells);

        public override bool Contains(Vector2 point) => Now.Contains(point);
    }

    /// <summary>
    /// While one plays on the board: the faces and crowns of those in its farthest row, which rise above it. A child who touches them means that piece.
    /// </summary>
    private sealed class Heads(Board board) : Area
    {
        /// <summary>How far they rise, in squares.</summary>
        private const float Height = 0.6f;

        public override SKRect Bounds
        {
            get
            {
                var squares = Cells(board.Cells).Bounds;
                return squares with { Bottom = squares.Bottom + Height * Units.CellDepth };
            }
        }

        public override bool Contains(Vector2 point)
        {
            var behind = Cell.At(point);
            return board.Controller is { Enabled: true } && point.Y - behind.Corner.Y < Height * Units.CellDepth && !board.Cells.Contains(behind)
                && board.GetPiece(behind + new Cell(0, -1), type: BoardPieceType.Chess) is not null;
        }
    }
}
