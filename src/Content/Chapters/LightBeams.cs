using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>
/// Shows on the ground where a piece can look, as long as the child's piece is where it would be noticed. The light ends at the first thing that
/// stands in it.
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
    private readonly List<Particles> dust = [];

    [Inject] private readonly PlayerPieceSystem players = null!;
    [Self] private readonly BoardPiece piece = null!;

    private HashSet<Cell> lit = [];
    private Cell? last;

    /// <summary>The landscape in which it shines, such as "beach".</summary>
    public required string Landscape { get; init; }

    /// <summary>Looks anew, after a piece on its board has moved or turned round.</summary>
    public void Refresh() => last = null;

    protected override void OnStarted() => GameObject.Scene.Add(new GameObject("Light", light));

    protected override void Update()
    {
        // On its board no other piece comes and goes.
        var visitor = players.Player.IfAlive()?.BoardPiece.Cell;
        if (visitor == last) return;
        last = visitor;
        var seen = visitor is { } place && Notices(place) ? Look() : [];
        if (lit.Count + seen.Count == 0) return;
        if (lit.Count == 0) _ = Run(async () => await Tween(BrighteningTime, t => light.Opacity = Brightness * t));
        Darken();
        lit = seen;
        LightStraight();
        LightSlanted();
    }

    protected override void OnDisabled()
    {
        Darken();
        lit = [];
        last = null;
    }

    private void Darken()
    {
        light.Clear();
        // What floats there already sinks, and its object goes with it.
        foreach (var one in dust) one.Duration = 0;
        dust.Clear();
    }

    /// <summary>It floats slowly in the light that goes this way.</summary>
    private void AddDust(Cell step)
    {
        var end = piece.Cell + step;
        while (lit.Contains(end + step)) end += step;
        var (from, to) = ((piece.Cell + step).Centre, end.Centre);
        var area = Vector2.Abs(to - from) + new Vector2(0.6f);
        var one = new Particles("effects/gleam")
        {
            Order = Order + 1,
            Area = area,
            Rate = MathF.Max(area.X, area.Y),
            Life = (2, 3.5f),
            Speed = (0.02f, 0.08f),
            Size = (0.06f, 0.11f),
            Prewarm = true,
        };
        GameObject.Scene.Add(new GameObject("Dust", one) { Position = (from + to) / 2 });
        dust.Add(one);
    }

    /// <summary>A beam runs along each line, fainter and fainter.</summary>
    private void LightStraight()
    {
        foreach (var (step, beam, end) in Ways)
        {
            var strength = 1f;
            if (lit.Contains(piece.Cell + step)) AddDust(step);
            for (var cell = piece.Cell + step; lit.Contains(cell); cell += step, strength *= Reach)
            {
                // A single square is filled whole, or one would take the round end for a spot.
                var goesOn = lit.Contains(cell + step) || cell == piece.Cell + step;
                var picture = Game.Content.Get<Picture>($"{Landscape}/beams#beam-{(goesOn ? beam : end)}");
                light[cell] = new Tile(picture) { Tint = Fading(strength) };
            }
        }
    }

    /// <summary>Where no beam can run, a round spot lies on each square.</summary>
    private void LightSlanted()
    {
        foreach (var cell in lit.Where(cell => cell.X != piece.Cell.X && cell.Y != piece.Cell.Y))
        {
            var strength = MathF.Pow(Reach, Math.Abs(cell.X - piece.Cell.X) - 1);
            light[cell] = new Tile(Game.Content.Get<Picture>($"{Landscape}/beams#beam-spot")) { Tint = Fading(strength) };
        }
    }

    private static SKColor Fading(float strength) => SKColors.White.WithAlpha((byte)(255 * strength));

    private HashSet<Cell> Look() => GameObject.FindAbove<Board>()?.PlayBoard is { } board ? [.. piece.ComputeMoves(board).Where(Notices)] : [];

    private bool Notices(Cell cell) => piece.Sensor?.IsInSensors(cell) != false;
}
