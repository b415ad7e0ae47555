namespace Pawnhollow.Content;

/// <summary>The night queen yawns when she is taken, and for a moment the stars come out.</summary>
public sealed class NightQueenCaptured : BoardPieceInteractor
{
    public override Task OnEaten(BoardPiece piece, Board board)
    {
        Game.Sounds.PlayAt(Thing.WorldPosition, "sigh");
        Game.Sounds.PlayAt(Thing.WorldPosition, "lamp-out");
        Thing.Scene.Add(new Thing("Stars", new StarryNightEffect()));
        return base.OnEaten(piece, board);
    }
}
