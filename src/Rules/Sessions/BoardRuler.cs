namespace Pawnhollow.Rules;

/// <summary>The rules of play on a board. Its steps are called by the board's controller, which waits for each.</summary>
public abstract class BoardRuler : Component
{
    /// <summary>Something happens in play. It goes on when everybody who listens is done.</summary>
    public event Func<PlayEvent, Task>? Published;

    /// <summary>Whether a tap may move the child's piece now.</summary>
    public bool PlayerTurn { get; protected set; } = true;

    public virtual Task SetUp(BoardController session) => Task.CompletedTask;

    /// <summary>One turn. A ruler takes the tap that it answers from the session's queue.</summary>
    public virtual Task Play(BoardController session) => Task.CompletedTask;

    public virtual Task SetDown(BoardController session) => Task.CompletedTask;

    /// <summary>Ends when everybody has shown it.</summary>
    public Task Publish(PlayEvent moment) => Published.Raise(moment);

    /// <summary>After a step that failed: makes sure that the child can go on.</summary>
    protected internal virtual void GiveTurnBack(BoardController session) => PlayerTurn = true;
}
