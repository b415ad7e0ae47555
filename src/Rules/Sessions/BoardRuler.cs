namespace Pawnhollow.Rules;

/// <summary>Rules of play on a board. The controller of the board calls the steps and waits for each.</summary>
public abstract class BoardRuler : Component
{
    /// <summary>Raised when something happens in play. <see cref="Publish"/> ends when all handlers have finished.</summary>
    public event Func<PlayEvent, Task>? Published;

    /// <summary>The type of the pieces that fight in a battle.</summary>
    public BoardPieceType ChessPieceType { get; init; } = BoardPieceType.Chess;

    /// <summary>The type of the objects that react to pieces but take no turns, such as traps and items.</summary>
    public BoardPieceType InteractivePieceType { get; init; } = BoardPieceType.Interactive;

    /// <summary>Whether a tap may move the player's piece now.</summary>
    public bool PlayerTurn { get; protected set; } = true;

    public virtual Task SetUp(BoardController session) => Task.CompletedTask;

    /// <summary>Handles the next tap in the queue of the session, which may move a piece or only select one.</summary>
    public virtual Task Play(BoardController session) => Task.CompletedTask;

    public virtual Task SetDown(BoardController session) => Task.CompletedTask;

    /// <summary>Raises <see cref="Published"/> and waits for all handlers.</summary>
    public Task Publish(PlayEvent playEvent) => Published.Raise(playEvent);

    /// <summary>Called after a step that failed or was stopped, so that the player can continue.</summary>
    protected internal virtual void RestorePlayerTurn(BoardController session) => PlayerTurn = true;
}
