namespace Pawnhollow.Content;

/// <summary>Whoever has caught the child once shows from then on where it would do so again, as long as the child is near.</summary>
public sealed class NightGuard : Component
{
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Self] private readonly BoardPiece guard = null!;

    protected override void Step() => guard.DisplayHint =
        guard.IsKnown && players.Player.Alive()?.BoardPiece.Cell is { } cell && guard.Sensor?.IsInSensors(cell) == true;
}
