namespace Pawnhollow.Content;

/// <summary>
/// The octopus plays a note for each cell beside its pool. When the player has been on all of them, it repeats the whole scale with its
/// eight arms.
/// </summary>
public sealed class OctopusTune : Component
{
    private const double BetweenNotes = 0.22;

    /// <summary>
    /// The cells from the lowest note to the highest, relative to the lower left cell of the pool: once round it, clockwise.
    /// </summary>
    private static readonly (Cell Step, string Arm)[] Notes =
    [
        (new(-1, 0), "wave-left-1"), (new(-1, 1), "wave-right-1"), (new(0, 2), "wave-left-2"), (new(1, 2), "wave-right-2"),
        (new(2, 1), "wave-left-3"), (new(2, 0), "wave-right-3"), (new(1, -1), "wave-left-4"), (new(0, -1), "wave-right-4"),
    ];

    private readonly HashSet<int> visited = [];

    [Inject] private readonly PlayerPieceSystem players = null!;
    [Child] private readonly Animator animator = null!;

    private Cell? lastCell;

    public required IReadOnlyList<Cell> Pool { get; init; }

    protected override void Update()
    {
        if (players.Player?.BoardPiece.Cell is not { } cell || cell == lastCell) return;
        lastCell = cell;
        var corner = new Cell(Pool.Min(one => one.X), Pool.Min(one => one.Y));
        var note = Array.FindIndex(Notes, one => corner + one.Step == cell);
        if (note < 0) return;
        visited.Add(note);
        StopRoutines();
        _ = Run(() => Answer(note));
    }

    private async Task Answer(int note)
    {
        var played = animator.Play(Notes[note].Arm);
        if (visited.Count < Notes.Length)
        {
            await played;
            return;
        }
        visited.Clear();
        await Seconds(0.6);
        foreach (var (_, arm) in Notes)
        {
            _ = animator.PlayAdditive(arm);
            await Seconds(BetweenNotes);
        }
        GameObject.Scene.Burst(GameObject.WorldPosition, new Particles("effects/note")
        {
            Layer = "Gameplay",
            Burst = 12,
            Speed = (1, 2.4f),
            Direction = (40, 140),
            Life = (0.8f, 1.6f),
        });
        await animator.PlayOnce("happy");
    }
}
