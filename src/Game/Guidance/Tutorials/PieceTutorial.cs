namespace Pawnhollow;

/// <summary>Shows the child a piece in the bar, until it goes on as that one.</summary>
/// <param name="piece">The letter of the piece.</param>
public abstract class PieceTutorial(string piece) : PointingTutorial
{
    [Inject] private readonly ChessPieceMenuView chessPieceMenu = null!;

    public override bool ConditionsAreInPlace => chessPieceMenu.GetChessPieceView(piece) is { Amount: > 0 } && CanContinue;

    protected double FadeInTime { get; init; } = 0.2;

    /// <summary>So large the hand comes, for the child to see it.</summary>
    protected float FirstSize { get; init; } = 1.25f;

    [Inject] protected PlayerPieceSystem Players { get; private set; } = null!;

    protected override bool CanContinue => Players.Player.IfAlive()?.BoardPiece.PieceName is { } name && name != piece;

    protected override async Task Point()
    {
        // A child who can't read taps wherever the hand is: it comes right where it points.
        HandTuto.GameObject.WorldPosition = HandTuto.Aim(chessPieceMenu.GetChessPieceView(piece)!.Face).To;
        _ = HandTuto.Show(true, FadeInTime);
        await HandTuto.Scale(FirstSize, 0.75, Ease.BounceOut, from: 0);
        await HandTuto.Scale(1, 0.5, Ease.QuadIn);
        await Tap(4, 0.5);
        await HandTuto.Show(false, 0.5);
    }
}
