using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>
/// Marks the player's piece. Saves its last safe position and its kind, puts it back onto a board if that position is gone, and chooses the
/// board on which play starts.
/// </summary>
[Stored("BoardPiecePlayer")]
public sealed class BoardPiecePlayer : Component, ISaveCallbackReceiver
{
    [Inject] private PlayerPieceSystem players = null!;
    [Inject(Optional = true)] private IWorldPart? world = null;

    [Stored("validatedPosition")] private Vector2 validatedPosition;
    [Stored("originalPosition")] private Vector2 originalPosition;
    [Stored("originalPositionInitialized")] private bool originalPositionInitialized;

    /// <summary>The kind of piece at the saved position.</summary>
    [Stored("stoodAs")] private string? stoodAs;

    private bool isCreated;

    /// <summary>Raised when <see cref="ValidatedPosition"/> has changed.</summary>
    public event Action<BoardPiecePlayer>? ValidatedPositionChanged;

    [Self] public BoardPiece BoardPiece { get; private set; } = null!;

    /// <summary>World position after the last move that counted.</summary>
    public Vector2 ValidatedPosition
    {
        get => validatedPosition;
        set
        {
            var moved = Vector2.DistanceSquared(validatedPosition, value) >= 1e-10f;
            validatedPosition = value;
            if (!moved) return;
            ValidatedPositionChanged.Raise(this);
            players.ReportValidatedPosition(this);
        }
    }

    private IEnumerable<Board> Roots => GameObject.Scene.All<Board>().Where(board => board.IsRoot);

    /// <summary>The kind of piece to restore after loading; null once that is done.</summary>
    internal string? PieceToRestore { get; set; }

    public void OnBeforeSave() => stoodAs = PieceToRestore ?? BoardPiece.PieceName;

    public void OnAfterLoad()
    {
        if (!originalPositionInitialized) return;
        GameObject.WorldPosition = validatedPosition;
        PieceToRestore = stoodAs;
        if (isCreated) AddToCurrentBoard();
    }

    protected override void OnCreated()
    {
        isCreated = true;
        AddToCurrentBoard();
    }

    protected override void OnEnabled() => players.Register(this);

    protected override void OnStarted()
    {
        // If the player was saved inside a house, play starts there, and only the interior is visible.
        if (GameObject.FindAbove<Board>() is { Interior: true, PlayBoard.Controller.SetUpAtStart: true } inside)
        {
            foreach (var outside in Roots) outside.Show(false, includeSubBoards: true, inside);
            inside.Show(true, includeSubBoards: true);
        }
        if (originalPositionInitialized) return;
        validatedPosition = originalPosition = GameObject.WorldPosition;
        originalPositionInitialized = true;
    }

    protected override void OnDestroyed() => players.Unregister(this);

    /// <summary>Adds the piece to the board on which it stands. Of all boards, only that one starts to play.</summary>
    internal void AddToCurrentBoard()
    {
        foreach (var other in Game.Scenes.All<Board>())
        {
            if (other.Controller is { } controller) controller.SetUpAtStart = false;
            if (other.ContainsPiece(BoardPiece)) other.RemovePiece(BoardPiece);
        }
        if (GameObject.FindAbove<Board>()?.Root is not { } root) return;
        var board = FindBoard(root);
        if (board.Controller is { } startController) startController.SetUpAtStart = true;
        board.AddPiece(BoardPiece);
        BoardPiece.UpdateCellFromPosition();
    }

    /// <summary>
    /// Finds the board at the position of the piece. If there is none, moves the piece to its original position, or else to the start
    /// of this part of the world.
    /// </summary>
    private Board FindBoard(Board root)
    {
        // A passage may have led the piece to another root board than the one that contains its game object.
        foreach (var one in Roots.Prepend(root))
        {
            if (one.GetContainer(Cell.At(GameObject.WorldPosition)) is { } board) return board;
        }
        Game.Log.Error(
            $"{this} stands at {GameObject.WorldPosition}, where there is no board. It returns to its first position {originalPosition}.");
        GameObject.WorldPosition = originalPosition;
        if (root.GetContainer(Cell.At(originalPosition)) is { } original) return original;
        if (world is null) return root;
        Game.Log.Error(
            $"There is no board at the first position of {this} either. It moves to the start position {world.StartPosition}.");
        GameObject.WorldPosition = world.StartPosition;
        if (root.GetContainer(Cell.At(world.StartPosition)) is { } start) return start;
        Game.Log.Error($"There is no board at the start of this part of the world, {world.StartPosition}. {this} is added to {root}.");
        return root;
    }
}
