namespace Pawnhollow.Content;

/// <summary>
/// A piece that cheers beside the last battle. Hidden while it fights there itself, or while the player plays as this piece.
/// </summary>
public sealed class Teammate : Component
{
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Child] private readonly ChessPieceAnimator body = null!;

    /// <summary>The letter of the piece, such as "q" for a queen.</summary>
    public required string PieceName { get; init; }

    public Fortress? Fortress { get; set; }

    protected override void Update() => body.GameObject.Active =
        Fortress.IfAlive() is not { FinalBattle.IsRunning: true } && players.Player?.BoardPiece.PieceName != PieceName;
}
