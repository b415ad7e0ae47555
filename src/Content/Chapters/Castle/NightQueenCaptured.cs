namespace Pawnhollow.Content;

/// <summary>Plays a sigh when the night queen is captured, and shows the stars for a moment.</summary>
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
