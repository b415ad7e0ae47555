namespace Pawnhollow;

/// <summary>Animates a new piece into its slot of the piece bar, or into the bag if the bar is hidden.</summary>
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
        // From now on the slot shows the piece.
        button.Visible = true;
        itemFlight.Figure.GameObject.Active = false;
        itemFlight.Arrive();
        Play(AudioArrived);
        await button.Cheer();
    }
}
