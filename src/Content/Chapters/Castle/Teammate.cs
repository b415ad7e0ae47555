namespace Pawnhollow.Content;

/// <summary>Cheers beside the field of the last battle. While it fights there itself, or the child plays as this very piece, nobody stands here.</summary>
public sealed class Teammate : Component
{
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Child] private readonly ChessPieceAnimator body = null!;

    /// <summary>Such as "q" for a queen.</summary>
    public required string PieceName { get; init; }

    public Fortress? Fortress { get; set; }

    protected override void Update() => body.GameObject.Active =
        Fortress.IfAlive() is not { FinalBattle.IsRunning: true } && players.Player.IfAlive()?.BoardPiece.PieceName != PieceName;
}
