namespace Pawnhollow;

/// <summary>
/// Reacts to pieces: to one that steps on its cell or off it, into the sensed area or out of it, and to the one that takes
/// its own piece. Whoever moves waits for the reaction. Others can add theirs to the events.
/// </summary>
public class BoardPieceInteractor : BoardPieceSensor
{
    private readonly AwaitedHandlers<BoardPieceInteractor> eaten = new();
    private readonly AwaitedHandlers<BoardPieceInteractor> entered = new();
    private readonly AwaitedHandlers<BoardPieceInteractor> exited = new();
    private readonly AwaitedHandlers<BoardPieceInteractor> sensorEntered = new();
    private readonly AwaitedHandlers<BoardPieceInteractor> sensorExited = new();

    public event Func<BoardPieceInteractor, Task> Eaten
    {
        add => eaten.Add(value);
        remove => eaten.Remove(value);
    }

    public event Func<BoardPieceInteractor, Task> Entered
    {
        add => entered.Add(value);
        remove => entered.Remove(value);
    }

    public event Func<BoardPieceInteractor, Task> Exited
    {
        add => exited.Add(value);
        remove => exited.Remove(value);
    }

    public event Func<BoardPieceInteractor, Task> SensorEntered
    {
        add => sensorEntered.Add(value);
        remove => sensorEntered.Remove(value);
    }

    public event Func<BoardPieceInteractor, Task> SensorExited
    {
        add => sensorExited.Add(value);
        remove => sensorExited.Remove(value);
    }

    /// <summary>The piece to which it belongs.</summary>
    public BoardPiece? BoardPiece => Thing.FindAbove<BoardPiece>();

    /// <summary>Another piece takes the one to which this belongs.</summary>
    public virtual Task OnEaten(BoardPiece piece, Board board) => eaten.Raise(this);

    public virtual Task OnEnter(BoardPiece piece, Board board) => entered.Raise(this);

    public virtual Task OnExit(BoardPiece piece, Board board) => exited.Raise(this);

    public virtual Task OnEnterSensor(BoardPiece piece, Board board) => sensorEntered.Raise(this);

    public virtual Task OnExitSensor(BoardPiece piece, Board board) => sensorExited.Raise(this);

    /// <summary>Reacts to a piece on its way, which then goes on, whatever goes wrong here.</summary>
    internal async Task React(BoardPiece mover, Func<BoardPieceInteractor, Task> reaction)
    {
        try
        {
            // The reaction belongs to the mover, since a thing that is picked up may well disappear in the middle of it.
            await mover.Run(() => reaction(this)).EvenIfStopped();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            mover.Game.Log.Fail(exception, ToString());
        }
    }
}
