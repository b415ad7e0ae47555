namespace Pawnhollow.Shelf;

/// <summary>Knows boards with those who play on them, keeps those on which the child is, the innermost on top, and hands play from one to the next.</summary>
/// <example><code>
/// foreach (var board in world.WithInner) boards.Add(board);
/// await boards.HandOver(cave, from: beach);                    // ends when the child has left the cave
/// </code></example>
public sealed class BoardManager(RoutineScope routineScope)
{
    private readonly List<Board> boards = [];
    private readonly Dictionary<Board, BoardController> controllers = [];
    private readonly Stack<Board> stack = new();
    private Routine? flow;

    /// <summary>In the order in which they came.</summary>
    public IReadOnlyList<Board> Boards => boards;

    public void Add(Board board)
    {
        boards.Add(board);
        if (board.Controller is { } controller) controllers.Add(board, controller);
    }

    public void Remove(Board board)
    {
        boards.Remove(board);
        controllers.Remove(board);
    }

    /// <summary>Who lets one play on a board; none where nobody does, or nobody knows the board here.</summary>
    public BoardController? GetController(Board board) => controllers.GetValueOrDefault(board);

    public Board PeekBoard() => stack.Peek();

    public Board PopBoard() => stack.Pop();

    public void PushBoard(Board board) => stack.Push(board);

    /// <summary>Forgets all boards on which the child was before it came to this one.</summary>
    public void SetBoard(Board board)
    {
        stack.Clear();
        stack.Push(board);
    }

    /// <summary>Lets the old board tidy up, then plays on the new one to the end. Another call takes the place of one that still runs.</summary>
    public Routine HandOver(Board board, Board? from = null)
    {
        flow?.Stop();
        return flow = routineScope.Run(async () =>
        {
            if (from is not null && GetController(from) is { } old) await old.SetDown();
            if (GetController(board) is not { } controller) return;
            controller.LaunchSession();
            await Until(() => !controller.Enabled);
        });
    }
}
