using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Ducks under a piece that flies over it, and knocks back one that stops on it.</summary>
public sealed class Jellyfish : BoardPieceBehavior
{
    /// <summary>Distance of the player's piece at which it ducks, in units.</summary>
    private const float Near = 0.9f;

    [Inject] private readonly PlayerPieceSystem players = null!;
    [Self] private readonly KnockbackTrap trap = null!;
    [Child] private readonly Animator animator = null!;

    /// <summary>Ducks if the player's piece will fly over it. Called when that piece starts to move.</summary>
    public override Task<BoardMove?> Behave(BoardPiece piece, Board board)
    {
        if (board.Controller?.Switcher.PlayerMoves is [.., var move] && move.To != piece.Cell
            && BoardPieceInteractorManager.CellsBetween(move.From, move.To).Contains(piece.Cell)) _ = Run(DuckInTime);
        return Task.FromResult<BoardMove?>(null);
    }

    protected override void OnCreated() => trap.Triggered += piece =>
    {
        _ = animator.Play("Bounce");
        return Task.CompletedTask;
    };

    private async Task DuckInTime()
    {
        await Until(() => players.Player is not { } player
            || Vector2.DistanceSquared(player.GameObject.WorldPosition, GameObject.WorldPosition) < Near * Near);
        await animator.Play("Duck");
    }
}
