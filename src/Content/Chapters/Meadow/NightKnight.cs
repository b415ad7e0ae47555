namespace Pawnhollow.Content;

/// <summary>
/// Hops onto a piece that stops within his reach, and tosses it back to where it came from. From then on, the cells that he threatens are
/// marked while the player is near.
/// </summary>
public sealed class NightKnight : Component, ICustomCapture
{
    /// <summary>Height of his hop and of the tossed piece, in units.</summary>
    private const float Height = 1.1f;

    /// <summary>Seconds from the start of his hop until he hits the piece, shortly before he lands.</summary>
    private const double Impact = 0.42;

    [Inject] private readonly PlayerPieceSystem players = null!;
    [Self] private readonly BoardPiece guard = null!;

    public async Task Catch(BoardPiece caught, Cell from)
    {
        var home = guard.Cell;
        Game.Sounds.PlayAt(GameObject.WorldPosition, "hum-knight");
        caught.Animator?.LookAt(GameObject.WorldPosition);
        await All(Hop(caught.Cell, home), Fly(caught, from));
    }

    protected override void Update() => guard.DisplayHint =
        guard.IsKnownToPlayer && players.Player?.BoardPiece.Cell is { } cell && guard.Sensor?.IsInSensors(cell) == true;

    private async Task Hop(Cell there, Cell home)
    {
        await guard.Leap(there, Height, Mood.Happy);
        await guard.Leap(home, Height, Mood.Calm);
    }

    private async Task Fly(BoardPiece caught, Cell to)
    {
        await Seconds(Impact);
        Game.Sounds.PlayAt(caught.GameObject.WorldPosition, "boing");
        await caught.KnockBack(to, Height);
    }
}
