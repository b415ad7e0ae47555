namespace Pawnhollow.Content;

/// <summary>
/// A mole under a cell. It looks out while the player's piece is on a cell of the same colour, and startles the piece if it steps on the
/// mole; a step from the other colour is always safe.
/// </summary>
public sealed class Mole : Component
{
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Self] private readonly BoardPiece piece = null!;
    [Self] private readonly KnockbackTrap trap = null!;
    [Child] private readonly Animator animator = null!;

    private bool isUp;

    public static bool Startles(PieceArrival pieceArrival) => IsSameColour(pieceArrival.From, pieceArrival.To);

    protected override void OnCreated() => trap.Triggered += async walker =>
    {
        _ = animator.Play("Boo");
        await Seconds(0.1);
        // Only visible moles giggle, because a hidden one would give itself away.
        _ = Run(() => GameObject.Parent!.AllBelow<Mole>().Where(one => one.isUp).Select(one => one.animator).Giggle());
    };

    protected override void Update()
    {
        if (players.Player is not { } player) return;
        // Use the cell where the piece has arrived, not its position during a move.
        var cell = Cell.At(player.ValidatedPosition);
        // A mole can't rise under a piece that stands on its cell.
        var mayRise = IsSameColour(cell, piece.Cell) && cell != piece.Cell;
        if (piece.Sensor?.IsInSensors(cell) == false || isUp == mayRise) return;
        isUp = !isUp;
        _ = animator.Play(isUp ? "Rise" : "Bow");
    }

    private static bool IsSameColour(Cell one, Cell other) => ((one.X + one.Y + other.X + other.Y) & 1) == 0;
}
