namespace Pawnhollow.Shelf;

/// <summary>
/// Registry of boards and their controllers, with a stack of the boards that the player has entered (innermost on top). Also switches
/// play from one board to another.
/// </summary>
/// <example><code>
/// boards.Add(beach);
/// boards.Add(cave);
/// await boards.SwitchBoard(cave, from: beach);                 // ends when the player has left the cave
/// </code></example>
public sealed class BoardManager(RoutineScope routineScope)
{
    private readonly List<Board> boards = [];
    private readonly Dictionary<Board, BoardController> controllers = [];
    private readonly Stack<Board> stack = new();
    private Routine? flow;
    private BoardController? current;

    /// <summary>The registered boards, in the order in which they were added.</summary>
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

    /// <summary>Returns the controller of a board, or null if it has none or is not registered.</summary>
    public BoardController? GetController(Board board) => controllers.GetValueOrDefault(board);

    public Board PeekBoard() => stack.Peek();

    public Board PopBoard() => stack.Pop();

    public void PushBoard(Board board) => stack.Push(board);

    /// <summary>Clears the stack and pushes this board.</summary>
    public void SetBoard(Board board)
    {
        stack.Clear();
        stack.Push(board);
    }

    /// <summary>
    /// Tears down the old board's session, then runs one on the new board until it ends. Another call ends the one that is still
    /// running.
    /// </summary>
    public Routine SwitchBoard(Board board, Board? from = null)
    {
        flow?.Stop();
        return flow = routineScope.Run(async () =>
        {
            if (from is not null && GetController(from) is { } old) await old.SetDown();
            if (current.IfAlive() is { Enabled: true } interrupted) await interrupted.SetDown();
            if (GetController(board) is not { } controller) return;
            // End a session that already runs on the board. Otherwise its end would look like that of the new one.
            if (controller is { Enabled: true, CurrentState: not BoardController.State.StandingBy }) await controller.SetDown();
            current = controller;
            controller.LaunchSession();
            await Until(() => !controller.Enabled);
        });
    }
}
