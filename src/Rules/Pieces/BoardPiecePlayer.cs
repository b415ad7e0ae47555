using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>
/// Marks the child's own piece. It remembers where it last stood in safety, and as what, finds its way back onto a board when that
/// place is gone, and chooses the board that starts to play.
/// </summary>
[Stored("BoardPiecePlayer")]
public sealed class BoardPiecePlayer : Component, ISaveCallbackReceiver
{
    [Inject] private PlayerPieceSystem players = null!;
    [Inject(Optional = true)] private IWorldPart? world = null;

    [Stored("validatedPosition")] private Vector2 validatedPosition;
    [Stored("originalPosition")] private Vector2 originalPosition;
    [Stored("originalPositionInitialized")] private bool originalPositionInitialized;

    /// <summary>Which piece it was there. An older game, which forgets that, may have moved it since as a king.</summary>
    [Stored("stoodAs")] private PlacedPiece stoodAs;

    private bool isCreated;

    public event Action<BoardPiecePlayer>? ValidatedPositionChanged;

    [Self] public BoardPiece BoardPiece { get; private set; } = null!;

    /// <summary>Where it stood after its last move that counted.</summary>
    public Vector2 ValidatedPosition
    {
        get => validatedPosition;
        set
        {
            var moved = Vector2.DistanceSquared(validatedPosition, value) >= 1e-10f;
            validatedPosition = value;
            if (moved) ValidatedPositionChanged.Raise(this);
        }
    }

    private IEnumerable<Board> Roots => GameObject.Scene.All<Board>().Where(board => board.IsRoot);

    /// <summary>The piece as which the child comes back, until it has done so.</summary>
    internal string? ComesBackAs { get; set; }

    public void OnBeforeSave() => stoodAs = new PlacedPiece(ComesBackAs ?? BoardPiece.PieceName, validatedPosition);

    public void OnAfterLoad()
    {
        if (!originalPositionInitialized) return;
        GameObject.WorldPosition = validatedPosition;
        ComesBackAs = stoodAs.Place == validatedPosition ? stoodAs.Piece : null;
        if (isCreated) StartWhereItStands();
    }

    protected override void OnCreated()
    {
        isCreated = true;
        StartWhereItStands();
    }

    protected override void OnEnabled() => players.Register(this);

    protected override void OnStarted()
    {
        // A child that was saved inside a house begins there, and sees only the inside.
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

    /// <summary>Of all boards, only the one on which the piece stands begins to play.</summary>
    internal void StartWhereItStands()
    {
        foreach (var other in Game.Scenes.All<Board>())
        {
            if (other.Controller is { } controller) controller.SetUpAtStart = false;
            if (other.ContainsPiece(BoardPiece)) other.RemovePiece(BoardPiece);
        }
        if (GameObject.FindAbove<Board>()?.Root is not { } root) return;
        var board = FindBoard(root);
        if (board.Controller is { } home) home.SetUpAtStart = true;
        board.AddPiece(BoardPiece);
        BoardPiece.UpdateCellFromPosition();
    }

    /// <summary>
    /// The board below its feet. When there is none, it goes back to where it began, or to where this part of the world begins.
    /// </summary>
    private Board FindBoard(Board root)
    {
        // Through a passage it may have come to another board than the one to which its object belongs.
        foreach (var one in Roots.Prepend(root))
        {
            if (one.GetContainer(Cell.At(GameObject.WorldPosition)) is { } board) return board;
        }
        Game.Log.Error($"{this} stands at {GameObject.WorldPosition}, where there is no board. It goes back to {originalPosition}.");
        GameObject.WorldPosition = originalPosition;
        if (root.GetContainer(Cell.At(originalPosition)) is { } original) return original;
        if (world is null) return root;
        Game.Log.Error(
            $"{this} began at {originalPosition}, where there is no board either. It goes to the start at {world.StartPosition}.");
        GameObject.WorldPosition = world.StartPosition;
        if (root.GetContainer(Cell.At(world.StartPosition)) is { } start) return start;
        Game.Log.Error($"There is no board at the start of this part of the world, {world.StartPosition}. {this} is put on {root}.");
        return root;
    }
}
