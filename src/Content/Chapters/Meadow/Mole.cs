namespace Pawnhollow.Content;

/// <summary>
/// Lives under a square. While the child's piece stands on a square of the same colour, this mole looks out and minds who comes; otherwise
/// it bows. So a step to the other colour is always safe, and a step to the same one never is.
/// </summary>
public sealed class Mole : Component
{
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Self] private readonly BoardPiece piece = null!;
    [Self] private readonly KnockbackTrap trap = null!;
    [Child] private readonly Animator animator = null!;

    private bool isUp;

    public static bool Minds(PieceArrival pieceArrival) => IsSameColour(pieceArrival.From, pieceArrival.To);

    protected override void OnCreated() => trap.Triggered += async walker =>
    {
        _ = animator.Play("Boo");
        await Seconds(0.1);
        // A hidden one would give itself away.
        _ = Run(() => GameObject.Parent!.AllBelow<Mole>().Where(one => one.isUp).Select(one => one.animator).Giggle());
    };

    protected override void Update()
    {
        if (players.Player.IfAlive() is not { } player) return;
        // Where it has arrived, and not where it is on its way.
        var place = Cell.At(player.ValidatedPosition);
        // Under a piece that stands on its hill there is no room.
        var mayRise = IsSameColour(place, piece.Cell) && place != piece.Cell;
        if (piece.Sensor?.IsInSensors(place) == false || isUp == mayRise) return;
        isUp = !isUp;
        _ = animator.Play(isUp ? "Rise" : "Bow");
    }

    private static bool IsSameColour(Cell one, Cell other) => ((one.X + one.Y + other.X + other.Y) & 1) == 0;
}
