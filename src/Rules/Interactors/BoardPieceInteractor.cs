namespace Pawnhollow.Rules;

/// <summary>
/// Reacts to pieces: to one that steps on its cell or off it, into the sensed area or out of it, and to the one that takes
/// its own piece. The piece that moves waits for the reaction. Others can add theirs to the events.
/// </summary>
public class BoardPieceInteractor : BoardPieceSensor
{
    public event Func<BoardPieceInteractor, Task>? Eaten;

    public event Func<BoardPieceInteractor, Task>? Entered;

    public event Func<BoardPieceInteractor, Task>? Exited;

    public event Func<BoardPieceInteractor, Task>? SensorEntered;

    public event Func<BoardPieceInteractor, Task>? SensorExited;

    /// <summary>The piece to which it belongs.</summary>
    public BoardPiece? BoardPiece => GameObject.FindAbove<BoardPiece>();

    /// <summary>Whether a piece that stops here now finds itself back where it came from.</summary>
    public virtual bool IsTrap => false;

    /// <summary>Another piece takes the one to which this belongs.</summary>
    public virtual Task OnEaten(BoardPiece piece, Board board) => Eaten.Raise(this);

    public virtual Task OnEnter(BoardPiece piece, Board board) => Entered.Raise(this);

    public virtual Task OnExit(BoardPiece piece, Board board) => Exited.Raise(this);

    public virtual Task OnEnterSensor(BoardPiece piece, Board board) => SensorEntered.Raise(this);

    public virtual Task OnExitSensor(BoardPiece piece, Board board) => SensorExited.Raise(this);

    /// <summary>Takes back what the child got here, since the move in which it got it does not count.</summary>
    public virtual void Undo()
    {
    }

    /// <summary>Reacts to a piece on its way, which then goes on, whatever goes wrong here.</summary>
    internal async Task React(BoardPiece mover, Func<BoardPieceInteractor, Task> reaction)
    {
        try
        {
            // The reaction belongs to the mover, since a thing that is picked up may well disappear in the middle of it.
            await mover.Run(() => reaction(this)).Completed();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            mover.Game.Log.Error(exception, ToString());
        }
    }
}
