using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>
/// Shows on the ground where somebody can look, as long as the child's piece is where it would be noticed. The light ends at whoever
/// or whatever stands in it.
/// </summary>
public sealed class LightBeams : Component
{
    private const int Order = -45;
    private const double BrighteningTime = 0.4;
    private const float Brightness = 0.85f;

    /// <summary>How much of the light each square leaves to the next one.</summary>
    private const float Reach = 0.86f;

    private static readonly (Cell Step, string Beam, string End)[] Ways =
    [
        (new(1, 0), "row", "end-right"),
        (new(-1, 0), "row", "end-left"),
        (new(0, 1), "column", "end-up"),
        (new(0, -1), "column", "end-down"),
    ];

    private readonly TileMap light = new() { Order = Order };

    [Inject] private readonly PlayerPieceSystem players = null!;
    [Self] private readonly BoardPiece piece = null!;

    private HashSet<Cell> lit = [];
    private Cell? last;

    /// <summary>The folder of the place, such as "beach".</summary>
    public required string Place { get; init; }

    protected override void Started() => Thing.Scene.Add(new Thing("Light", light));

    protected override void Step()
    {
        // On its board nobody else comes and goes.
        var visitor = players.Player.Alive()?.BoardPiece.Cell;
        if (visitor == last) return;
        last = visitor;
        var seen = visitor is { } place && Notices(place) ? Look() : [];
        if (lit.Count + seen.Count == 0) return;
        if (lit.Count == 0) _ = Run(async () => await Tween(BrighteningTime, t => light.Opacity = Brightness * t));
        lit = seen;
        light.Clear();
        foreach (var (step, beam, end) in Ways)
        {
            var strength = 1f;
            for (var cell = piece.Cell + step; lit.Contains(cell); cell += step, strength *= Reach)
            {
                var picture = Game.Content.Get<Picture>($"{Place}/beams#beam-{(lit.Contains(cell + step) ? beam : end)}");
                light[cell] = new Tile(picture) { Tint = SKColors.White.WithAlpha((byte)(255 * strength)) };
            }
        }
    }

    protected override void SwitchedOff()
    {
        light.Clear();
        lit = [];
        last = null;
    }

    private HashSet<Cell> Look() => Thing.FindAbove<Board>()?.Self is { } board ? [.. piece.ComputeMoves(board).Where(Notices)] : [];

    private bool Notices(Cell cell) => piece.Sensor?.IsInSensors(cell) != false;
}
