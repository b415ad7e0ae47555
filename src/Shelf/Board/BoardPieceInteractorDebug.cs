namespace Pawnhollow.Shelf;

/// <summary>Writes to the log who comes into the sensed area, to try out a board.</summary>
public sealed class BoardPieceInteractorDebug : BoardPieceInteractor
{
    public override async Task OnEnterSensor(BoardPiece piece, Board board)
    {
        Game.Log.Info("ENTER AREA");
        await Frame();
    }

    public override async Task OnExitSensor(BoardPiece piece, Board board)
    {
        Game.Log.Info("EXIT AREA");
        await Frame();
    }
}
