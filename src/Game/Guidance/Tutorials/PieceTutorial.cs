namespace Pawnhollow;

/// <summary>Points to a piece in the piece bar until the player's piece has changed into it.</summary>
/// <param name="piece">The letter of the piece type.</param>
public abstract class PieceTutorial(string piece) : TutorialBase
{
    [Inject] private readonly ChessPieceMenuView chessPieceMenu = null!;
    [Inject] private readonly InventorySystem inventorySystem = null!;

    /// <summary>Whether the player owns the piece, even if it is still flying into the piece bar, and uses another one.</summary>
    public override bool ConditionsAreInPlace =>
        inventorySystem.Inventory.Count(Game.Content.Get<Item>(ChessPieces.Kinds[piece])) > 0 && CanContinue;

    protected double FadeInTime { get; init; } = 0.2;

    /// <summary>Initial scale of the hand, large enough to be noticed.</summary>
    protected float FirstSize { get; init; } = 1.25f;

    [Inject] protected PlayerPieceSystem Players { get; private set; } = null!;

    protected override bool CanContinue => Players.Player?.BoardPiece.PieceName is { } name && name != piece;

    protected override async Task Point()
    {
        // After a restart, the camera is not in place yet.
        await Frame();
        // Let the hand appear right at its target: children who can't read tap wherever the hand is.
        HandTuto.GameObject.WorldPosition = HandTuto.Aim(chessPieceMenu.GetChessPieceView(piece)!.Face).To;
        _ = HandTuto.Show(true, FadeInTime);
        await HandTuto.Scale(FirstSize, 0.75, Ease.BounceOut, from: 0);
        await HandTuto.Scale(1, 0.5, Ease.QuadIn);
        await Tap(4, 0.5);
        await HandTuto.Show(false, 0.5);
    }
}
