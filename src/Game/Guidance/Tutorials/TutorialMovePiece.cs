using System.Numerics;

namespace Pawnhollow;

/// <summary>The first tutorial: tap a cell to move your piece there. Starts by itself.</summary>
[Stored("TutorialMovePiece")]
public sealed class TutorialMovePiece : TutorialBase
{
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Inject] private readonly TutorialManager tutoManager = null!;

    private Vector2 startPos;

    public TutorialMovePiece() => (TimeToWait, WaitForClickDuration) = (1, 2);

    /// <summary>Offset from the cell of the piece to the cell that the hand taps.</summary>
    public required Cell CellToClick { get; init; }

    protected override bool CanContinue =>
        players.Player is { } player && Vector2.DistanceSquared(player.GameObject.WorldPosition, startPos) < 1e-10f;

    protected override void OnStarted()
    {
        if (!IsComplete) tutoManager.LaunchTuto(this);
    }

    public override async Task Play(TutoHand hand)
    {
        await Frame();
        startPos = players.Player!.GameObject.WorldPosition;
        await base.Play(hand);
    }

    protected override async Task Point()
    {
        var start = Cell.At(startPos);
        HandTuto.GameObject.WorldPosition = HandTuto.Aim(TutoHand.PlaceOn(start + CellToClick, start)).To;
        _ = HandTuto.Show(true, 0.1);
        await HandTuto.Scale(1.25f, 0.75, Ease.BounceOut, from: 0);
        await Tap(3, 0.75);
        await HandTuto.Show(false, 0.25);
    }
}
