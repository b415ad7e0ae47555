namespace Pawnhollow.Content;

/// <summary>The night queen yawns when she is taken, and for a moment the stars come out.</summary>
public sealed class NightQueenCaptured : BoardPieceInteractor
{
    public override Task OnEaten(BoardPiece piece, Board board)
    {
        Game.Sounds.PlayAt(GameObject.WorldPosition, "sigh");
        Game.Sounds.PlayAt(GameObject.WorldPosition, "lamp-out");
        GameObject.Scene.Add(new GameObject("Stars", new StarryNightEffect()));
        return base.OnEaten(piece, board);
    }
}
