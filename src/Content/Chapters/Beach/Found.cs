namespace Pawnhollow.Content;

/// <summary>Something that whoever comes by picks up.</summary>
public sealed class Found : BoardPieceInteractor
{
    private bool isTaken;

    public override Task OnEnter(BoardPiece piece, Board board)
    {
        if (isTaken) return Task.CompletedTask;
        isTaken = true;
        Game.Sounds.PlayAt(Thing.WorldPosition, "coin-1");
        _ = Run(FlyAway);
        return base.OnEnter(piece, board);
    }

    private async Task FlyAway()
    {
        var place = Thing.WorldPosition;
        await Tween(0.5, Ease.QuadIn, t =>
        {
            Thing.WorldPosition = place + new System.Numerics.Vector2(0, 1.5f * t);
            Thing.Scale = new(1 - t);
        });
        Thing.Active = false;
    }
}
