namespace Pawnhollow.Rules;

/// <summary>
/// Reacts to pieces that enter or leave its cell or its sensor area, and to the capture of its own piece. A piece waits for the reactions
/// where it starts and stops, not where it passes. Other code can add reactions by subscribing to the events.
/// </summary>
public class BoardPieceInteractor : BoardPieceSensor
{
    public event Func<BoardPieceInteractor, Task>? Eaten;

    public event Func<BoardPieceInteractor, Task>? Entered;

    public event Func<BoardPieceInteractor, Task>? Exited;

    public event Func<BoardPieceInteractor, Task>? SensorEntered;

    public event Func<BoardPieceInteractor, Task>? SensorExited;

    /// <summary>The piece to which it belongs; null if there is none.</summary>
    public BoardPiece? BoardPiece => GameObject.FindAbove<BoardPiece>();

    /// <summary>Whether a piece that stops here now is sent back to where it came from.</summary>
    public virtual bool IsTrap => false;

    /// <summary>Whether the cell leads out of this part of the world. The player's piece goes there only if the gate itself is touched.</summary>
    public virtual bool IsExit => false;

    /// <summary>Called when another piece captures the one to which this belongs.</summary>
    public virtual Task OnEaten(BoardPiece piece, Board board) => Eaten.Raise(this);

    public virtual Task OnEnter(BoardPiece piece, Board board) => Entered.Raise(this);

    public virtual Task OnExit(BoardPiece piece, Board board) => Exited.Raise(this);

    public virtual Task OnEnterSensor(BoardPiece piece, Board board) => SensorEntered.Raise(this);

    public virtual Task OnExitSensor(BoardPiece piece, Board board) => SensorExited.Raise(this);

    /// <summary>Takes back what the player received here, because the move does not count.</summary>
    public virtual void Undo()
    {
    }

    /// <summary>Runs a reaction to a moving piece. If the reaction fails, the piece moves on.</summary>
    internal async Task React(BoardPiece mover, Func<BoardPieceInteractor, Task> reaction)
    {
        try
        {
            // Run it on the moving piece: an item that is picked up may be destroyed in the middle of its own
            // reaction, which would stop it.
            await mover.Run(() => reaction(this)).Completed();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            mover.Game.Log.Error(exception, $"{this} failed to react to {mover}, which moves on");
        }
    }
}
