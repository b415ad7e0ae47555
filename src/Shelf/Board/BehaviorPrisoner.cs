namespace Pawnhollow.Shelf;

/// <summary>Sits in its jail and is glad when the child comes.</summary>
public sealed class BehaviorPrisoner : BoardPieceBehavior
{
    public override async Task<BoardMove?> Behave(BoardPiece piece, Board board)
    {
        piece.Mood = Mood.Happy;
        await Frame();
        return null;
    }
}
