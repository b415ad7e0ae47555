namespace Pawnhollow.Shelf;

/// <summary>Behaviour of a prisoner: sets a happy mood and never moves.</summary>
public sealed class BehaviorPrisoner : BoardPieceBehavior
{
    public override async Task<BoardMove?> Behave(BoardPiece piece, Board board)
    {
        piece.Mood = Mood.Happy;
        await Frame();
        return null;
    }
}
