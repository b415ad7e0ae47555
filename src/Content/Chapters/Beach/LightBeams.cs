namespace Pawnhollow.Content;

/// <summary>Shows on the ground where somebody can look. The light ends at whoever or whatever stands in it.</summary>
public sealed class LightBeams : Component
{
    private static readonly (Cell Step, string Beam, string End)[] Ways =
    [
        (new(1, 0), "row", "end-right"), (new(-1, 0), "row", "end-left"), (new(0, 1), "column", "end-up"), (new(0, -1), "column", "end-down"),
    ];

    private readonly TileMap light = new() { Order = -45 };

    [Self] private readonly BoardPiece piece = null!;

    private HashSet<Cell> lit = [];

    /// <summary>The folder of the place, such as "beach".</summary>
    public required string Place { get; init; }

    protected override void Started() => Thing.Scene.Add(new Thing("Light", light));

    protected override void Step()
    {
        if (piece.Thing.FindAbove<Board>()?.Self is not { } board) return;
        var seen = piece.IsAwake ? piece.ComputeMoves(board).ToHashSet() : [];
        if (seen.SetEquals(lit)) return;
        lit = seen;
        light.Clear();
        foreach (var (step, beam, end) in Ways)
        {
            for (var cell = piece.Cell + step; lit.Contains(cell); cell += step)
                light[cell] = new Tile(Game.Content.Get<Picture>($"{Place}/beams#beam-{(lit.Contains(cell + step) ? beam : end)}"));
        }
    }

    protected override void SwitchedOff()
    {
        light.Clear();
        lit = [];
    }
}
