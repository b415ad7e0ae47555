using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Rules;

/// <summary>
/// A set of cells with the pieces on it. Boards are nested: a composite sub-board is part of its parent's play area, a separate one is
/// entered, such as a battle or a house. All boards of a map share one grid.
/// </summary>
/// <remarks>
/// Its game object has the children "Layers" (one container per layer), "SubBoards" and "Rulers" (the rules of play). Queries visit the
/// board's own pieces first, then its sub-boards in their order.
/// </remarks>
public sealed class Board : Component, IBoard
{
    private static readonly HashSet<Cell> NoCells = [];

    private readonly List<Board> subBoards = [];
    private readonly List<BoardPiece> pieces = [];
    private HashSet<Cell>? cells;

    public event Action<BoardTouch>? CellTouched;

    /// <summary>Raised for the second tap of a double tap, after its <see cref="CellTouched"/>.</summary>
    public event Action<BoardTouch>? CellDoubleTouched;

    /// <summary>Raised with the sub-board after <see cref="AddBoard"/>.</summary>
    public event Action<Board>? BoardAdded;

    /// <summary>Raised with the sub-board after <see cref="RemoveBoard"/>.</summary>
    public event Action<Board>? BoardRemoved;

    public event Action<PieceOnBoard>? PieceAdded;

    /// <summary>
    /// Raised on the board whose <see cref="RemovePiece"/> was called. The event data names the board that contained the piece.
    /// </summary>
    public event Action<PieceOnBoard>? PieceRemoved;

    [Self(Optional = true)] public BoardController? Controller { get; set; }

    /// <summary>The rules of play on this board, in the order in which they run.</summary>
    public IEnumerable<BoardRuler> Rulers => GameObject.Child("Rulers")?.AllBelow<BoardRuler>() ?? [];

    /// <summary>The first of <see cref="Rulers"/>; most boards have only one.</summary>
    public BoardRuler? Ruler => Rulers.FirstOrDefault();

    /// <summary>The board that contains this one; null for the root. Stays set after <see cref="RemoveBoard"/>.</summary>
    public Board? Parent { get; private set; }

    public Board Root => Parent?.Root ?? this;

    public bool IsRoot => Parent is null;

    public IReadOnlyList<Board> SubBoards => subBoards;

    /// <summary>This board and all nested ones, depth first.</summary>
    public IEnumerable<Board> SelfAndSubBoards => subBoards.SelectMany(board => board.SelfAndSubBoards).Prepend(this);

    /// <summary>Pieces directly on this board, active or not; without those on sub-boards.</summary>
    public IReadOnlyList<BoardPiece> Pieces => pieces;

    /// <summary>Marks a house or a cave. <see cref="Show"/> on a surrounding board does not affect it.</summary>
    public bool Interior { get; init; }

    /// <summary>Cells painted on this board itself. Use <see cref="Cells"/> for play: it includes composite sub-boards.</summary>
    public IReadOnlyCollection<Cell> Navigation
    {
        get;
        set
        {
            field = value;
            ClearCellCache();
        }
    } = [];

    /// <summary>Whether the board is part of its parent's play area instead of a separate one.</summary>
    public bool Composite
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            ClearCellCache();
        }
    }

    /// <summary>Whether pieces may stand on this board. On a composite board, the value of its <see cref="PlayBoard"/> counts instead.</summary>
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

    /// <summary>
    /// The board on which play takes place: this one, or for a composite board the nearest ancestor that is not composite.
    /// </summary>
    public Board PlayBoard => IsPart ? Parent!.PlayBoard : this;

    /// <summary>
    /// The cells of this board and its composite sub-boards; empty if this board is itself part of another. The set is never modified: a
    /// change creates a new one.
    /// </summary>
    public IReadOnlySet<Cell> Cells => IsPart ? NoCells : cells ??= [.. CollectCells()];

    private bool IsPart => Composite && Parent is not null;

    /// <summary>Adds a sub-board. Its game object moves below this one and keeps its position in the world.</summary>
    public void AddBoard(Board board)
    {
        if (!subBoards.Contains(board)) subBoards.Add(board);
        board.Parent = this;
        board.GameObject.MoveTo(GetOrAddChild("SubBoards"));
        ClearCellCache();
        BoardAdded.Raise(board);
    }

    /// <summary>Removes a sub-board from the list. Its game object stays where it is, and its <see cref="Parent"/> stays set.</summary>
    public void RemoveBoard(Board board)
    {
        if (!subBoards.Remove(board)) return;
        ClearCellCache();
        BoardRemoved.Raise(board);
    }

    /// <summary>Adds a piece. Its game object moves below the container of the layer on which it is drawn, if there is one.</summary>
    public void AddPiece(BoardPiece piece)
    {
        if (pieces.Contains(piece))
            throw new ArgumentException($"The piece '{piece.GameObject.Name}' is already contained in the board '{GameObject.Name}'");
        pieces.Add(piece);
        if (piece.GameObject.FindBelow<IOnLayer>()?.Layer is { } layer && GameObject.Child($"Layers/{layer.Name}") is { } container)
            piece.GameObject.MoveTo(container);
        PieceAdded.Raise(new PieceOnBoard(this, piece));
    }

    /// <summary>Removes a piece from this board or from a composite sub-board. Its game object stays where it is.</summary>
    public void RemovePiece(BoardPiece piece)
    {
        if (GetContainer(piece, includeSubBoards: false) is not { } container)
            throw new ArgumentException($"The piece '{piece.GameObject.Name}' is not contained in the board '{GameObject.Name}'");
        container.pieces.Remove(piece);
        PieceRemoved.Raise(new PieceOnBoard(container, piece));
    }

    /// <summary>Whether the piece is on this board or on a composite sub-board.</summary>
    public bool ContainsPiece(BoardPiece piece) => GetContainer(piece, includeSubBoards: false) is not null;

    /// <summary>Returns the board that has the piece in its <see cref="Pieces"/>; null if there is none.</summary>
    public Board? GetContainer(BoardPiece piece, bool includeSubBoards = true)
    {
        if (pieces.Contains(piece)) return this;
        foreach (var board in GetSubBoards(includeSubBoards))
        {
            if (board.GetContainer(piece, includeSubBoards) is { } container) return container;
        }
        return null;
    }

    /// <summary>Returns the board whose <see cref="Cells"/> contain the cell, searching this one first; null if there is none.</summary>
    public Board? GetContainer(Cell cell, bool includeSubBoards = true)
    {
        if (Cells.Contains(cell)) return this;
        foreach (var board in GetSubBoards(includeSubBoards))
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

    /// <summary>
    /// Returns the first active piece on the cell. Inactive ones, such as a piece that was captured there before, are skipped.
    /// </summary>
    public BoardPiece? GetPiece(Cell cell, bool includeSubBoards = false, BoardPieceType? type = null)
    {
        if (pieces.Find(piece => piece.Cell == cell && (type is null || piece.Type == type) && piece.IsAwake) is { } piece) return piece;
        foreach (var board in GetSubBoards(includeSubBoards))
        {
            if (board.GetPiece(cell, includeSubBoards, type) is { } inside) return inside;
        }
        return null;
    }

    /// <summary>Returns all active pieces on the cell.</summary>
    public List<BoardPiece> GetPieces(Cell cell, bool includeSubBoards = false, BoardPieceType? type = null) =>
        Collect(includeSubBoards, piece => piece.Cell == cell && (type is null || piece.Type == type), []);

    /// <summary>Returns all active pieces.</summary>
    public List<BoardPiece> GetPieces(bool includeSubBoards = false, BoardPieceType? type = null) =>
        Collect(includeSubBoards, piece => type is null || piece.Type == type, []);

    /// <summary>Returns the active pieces that belong to one of these groups and are not in <paramref name="known"/>.</summary>
    public List<BoardPiece> GetFellows(
        IReadOnlyCollection<BoardPiece> known, IReadOnlyCollection<string> groups, bool includeSubBoards = false) =>
        Collect(includeSubBoards, piece => !known.Contains(piece) && piece.Fellows.Any(groups.Contains), []);

    /// <summary>Whether the layers of the board are visible. Pieces on a hidden board are inactive.</summary>
    public bool IsShown => GetOrAddChild("Layers").Active;

    /// <summary>
    /// Shows or hides the layers of this board and its composite sub-boards, with <paramref name="includeSubBoards"/> also those of
    /// separate ones. Interiors and the boards in <paramref name="except"/> are skipped.
    /// </summary>
    public void Show(bool value, bool includeSubBoards = false, params Board[] except)
    {
        GetOrAddChild("Layers").Active = value;
        foreach (var board in GetSubBoards(includeSubBoards))
        {
            if (!board.Interior && !except.Contains(board)) board.Show(value, includeSubBoards, except);
        }
    }

    /// <summary>Raises the touch events. <paramref name="clicks"/> is 2 for the second tap of a double tap.</summary>
    public void Touch(Vector2 point, int clicks = 1)
    {
        CellTouched.Raise(new BoardTouch(this, point));
        if (clicks == 2) CellDoubleTouched.Raise(new BoardTouch(this, point));
    }

    protected override void OnCreated()
    {
        foreach (var area in new[] { new TouchArea(new CellArea(this)) { Order = -2 }, new TouchArea(new HeadArea(this)) { Order = -1 } })
        {
            area.Pressed += touch => Touch(touch.WorldStart, touch.Clicks);
            GameObject.Add(area);
        }
    }

    bool IBoard.CanStandOn(Cell cell) => IsNavigableCell(cell, includeSubBoards: true);

    bool IBoard.IsOnSeparateBoard(Cell cell) => !Cells.Contains(cell) && IsNavigableCell(cell, includeSubBoards: true);

    bool IBoard.Contains(IBoardPiece piece) => GetContainer(piece as BoardPiece ?? ((BoardPieceSimulator)piece).Source!) is not null;

    void IBoard.AddOccupants(Cell cell, ref CellOccupants occupants) => AddOccupants(cell, PlayBoard, ref occupants);

    private void AddOccupants(Cell cell, Board origin, ref CellOccupants occupants)
    {
        foreach (var piece in pieces)
        {
            if (piece.Cell == cell && piece.IsAwake) occupants.Add(piece, PlayBoard != origin);
        }
        foreach (var board in subBoards) board.AddOccupants(cell, origin, ref occupants);
    }

    private List<BoardPiece> Collect(bool includeSubBoards, Func<BoardPiece, bool> matches, List<BoardPiece> found)
    {
        foreach (var piece in pieces)
        {
            if (matches(piece) && piece.IsAwake) found.Add(piece);
        }
        foreach (var board in GetSubBoards(includeSubBoards)) board.Collect(includeSubBoards, matches, found);
        return found;
    }

    private IEnumerable<Board> GetSubBoards(bool includeSeparate) =>
        includeSeparate ? subBoards : subBoards.Where(board => board.Composite);

    private IEnumerable<Cell> CollectCells() =>
        Navigation.Concat(subBoards.Where(board => board.Composite).SelectMany(board => board.CollectCells()));

    private void ClearCellCache()
    {
        for (var board = this; board is not null; board = board.Parent) board.cells = null;
    }

    private GameObject GetOrAddChild(string name)
    {
        if (GameObject.Child(name) is { } found) return found;
        var container = new GameObject(name);
        GameObject.Add(container);
        return container;
    }

    /// <summary>Touch area that covers the current cells of the board.</summary>
    private sealed class CellArea(Board board) : Area
    {
        public override SKRect Bounds => Current.Bounds;

        private Area Current => Cells(board.Cells);

        public override bool Contains(Vector2 point) => Current.Contains(point);
    }

    /// <summary>
    /// Touch area for the heads of the pieces in the farthest row, which rise above the board: a touch there means that piece. Works only
    /// while the board is being played.
    /// </summary>
    private sealed class HeadArea(Board board) : Area
    {
        /// <summary>Height of the heads above the board, in cells.</summary>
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
