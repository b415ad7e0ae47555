namespace Pawnhollow;

/// <summary>A piece that joins the child jumps for joy and flies to its seat in the bar, or into the bag where there is no bar.</summary>
public sealed class BoardPieceItemChessAnimator : BoardPieceItemCollectableAnimator
{
    [Inject] private readonly ChessPieceMenuView chessPieceMenuView = null!;

    public override async Task PickUp(ItemFlight itemFlight)
    {
        if (itemFlight.Item is not ChessPiece piece || chessPieceMenuView.GetChessPieceView(piece.Id) is not { } button) return;
        if (itemFlight.Figure.GameObject.FindBelow<ChessPieceAnimator>() is { } animator) animator.Mood = Mood.Happy;
        await Appear(itemFlight);
        if (!button.IsActive)
        {
            await PutIntoBag(itemFlight);
            return;
        }
        await itemFlight.FlyTo(button.Seat, DisappearTime, DisappearEase, ChessPieceView.PieceSize);
        // From now on the one in the seat is seen.
        button.Visible = true;
        itemFlight.Figure.GameObject.Active = false;
        itemFlight.Arrive();
        Play(AudioThere);
        await button.Cheer();
    }
}
