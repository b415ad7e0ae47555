namespace Pawnhollow.Shelf;

/// <summary>Logs when a piece enters or leaves the sensor area, to test a board.</summary>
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
