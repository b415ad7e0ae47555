namespace Pawnhollow.Rules;

/// <summary>Keeps the boards on which the child is, the innermost on top, and hands play from one to the next.</summary>
public sealed class BoardManager(Routines routines)
{
    private readonly Stack<Board> stack = new();
    private Routine? flow;

    public Board PeekBoard() => stack.Peek();

    public Board PopBoard() => stack.Pop();

    public void PushBoard(Board board) => stack.Push(board);

    /// <summary>Forgets all boards but this one.</summary>
    public void SetBoard(Board board)
    {
        stack.Clear();
        stack.Push(board);
    }

    /// <summary>Lets the old board tidy up, then plays on the new one. Another call takes the place of one that still runs.</summary>
    public Routine HandOver(Board board, Board? oldBoard = null)
    {
        flow?.Stop();
        return flow = routines.Run(async () =>
        {
            if (oldBoard?.Controller is { } old) await old.SetDown();
            board.Controller?.LaunchSession();
        });
    }
}
