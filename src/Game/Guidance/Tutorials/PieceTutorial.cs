using System.Numerics;

namespace Pawnhollow;

/// <summary>Shows the child a piece in the bar, until it goes on as that one.</summary>
/// <param name="piece">The letter of the piece.</param>
public abstract class PieceTutorial(string piece) : PointingTutorial
{
    /// <summary>Where the hand comes, above the middle of the window.</summary>
    private static readonly Vector2 Above = new(0, 2);

    [Inject] private readonly ChessPieceMenuView chessPieceMenu = null!;

    public override bool ConditionsAreInPlace => chessPieceMenu.GetChessPieceView(piece) is { Amount: > 0 } && CanContinue;

    protected double FadeInTime { get; init; } = 0.2;

    protected double GlideTime { get; init; } = 0.75;

    /// <summary>So large it comes, for everybody to see it.</summary>
    protected float FirstSize { get; init; } = 1.25f;

    [Inject] protected PlayerPieceSystem Players { get; private set; } = null!;

    protected override bool CanContinue => Players.Player.Alive()?.BoardPiece.PieceName is { } name && name != piece;

    protected override async Task Point()
    {
        HandTuto.Thing.Position = Above;
        var seat = chessPieceMenu.GetChessPieceView(piece)!;
        HandTuto.Aim(seat.Face);
        _ = HandTuto.Show(true, FadeInTime);
        await HandTuto.Scale(FirstSize, 0.75, Ease.BounceOut, from: 0);
        await Seconds(0.5);
        await HandTuto.Scale(1, 0.75, Ease.QuadIn);
        await HandTuto.MoveTo(HandTuto.Aim(seat.Face).To, GlideTime, Ease.QuadInOut);
        await Seconds(0.1);
        await Tap(4, 0.5);
        await HandTuto.Show(false, 0.5);
    }
}
