namespace Pawnhollow;

/// <summary>A piece that joins the child jumps for joy and flies to its seat in the bar, or into the bag where there is no bar.</summary>
public sealed class BoardPieceItemChessAnimator : BoardPieceItemCollectableAnimator
{
    [Inject] private readonly ChessPieceMenuView chessPieceMenuView = null!;

    public override async Task PickUp(Flight flight)
    {
        if (flight.Item is not ChessPiece piece || chessPieceMenuView.GetChessPieceView(piece.Id) is not { } button) return;
        if (flight.Figure.Thing.FindBelow<ChessPieceAnimator>() is { } animator) animator.Mood = Mood.Happy;
        await Appear(flight);
        if (!button.IsActive)
        {
            await PutIntoBag(flight);
            return;
        }
        await flight.FlyTo(button.Seat, DisappearTime, DisappearEase, ChessPieceView.PieceSize);
        // From now on the one in the seat is seen.
        button.Visible = true;
        flight.Figure.Thing.Active = false;
        flight.Arrive();
        Play(AudioThere);
        await button.Cheer();
    }
}
