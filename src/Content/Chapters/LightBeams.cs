using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>
/// Shows on the ground which cells a piece can see, while the player's piece is where it would be noticed. The light ends at the first
/// obstacle.
/// </summary>
public sealed class LightBeams : Component
{
    private const int Order = -45;
    private const double BrighteningTime = 0.4;
    private const float Brightness = 0.85f;

    /// <summary>The fraction of the light that each cell passes on to the next one.</summary>
    private const float Reach = 0.86f;

    private static readonly (Cell Step, string Beam, string End)[] Directions =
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
    private Cell? lastVisitor;

    /// <summary>The landscape whose pictures are used, such as "beach".</summary>
    public required string Landscape { get; init; }

    /// <summary>Updates the light. Call this after a piece on the board has moved or turned round.</summary>
    public void Refresh() => lastVisitor = null;

    protected override void OnStarted() => GameObject.Scene.Add(new GameObject("Light", light));

    protected override void Update()
    {
        // No other piece enters or leaves this board, so only the player's piece matters.
        var visitor = players.Player?.BoardPiece.Cell;
        if (visitor == lastVisitor) return;
        lastVisitor = visitor;
        var visible = visitor is { } place && Notices(place) ? FindVisibleCells() : [];
        if (lit.Count + visible.Count == 0) return;
        if (lit.Count == 0) _ = Run(async () => await Tween(BrighteningTime, t => light.Opacity = Brightness * t));
        ClearLight();
        lit = visible;
        LightStraight();
        LightSlanted();
    }

    protected override void OnDisabled()
    {
        ClearLight();
        lit = [];
        lastVisitor = null;
    }

    private void ClearLight()
    {
        light.Clear();
        // Add no more dust. The remaining dust fades, and then its object is destroyed.
        foreach (var one in dust) one.Duration = 0;
        dust.Clear();
    }

    /// <summary>Adds dust that floats slowly in the light in this direction.</summary>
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

    /// <summary>Shows a beam along each straight line, fainter with each cell.</summary>
    private void LightStraight()
    {
        foreach (var (step, beam, end) in Directions)
        {
            var strength = 1f;
            if (lit.Contains(piece.Cell + step)) AddDust(step);
            for (var cell = piece.Cell + step; lit.Contains(cell); cell += step, strength *= Reach)
            {
                // A single cell gets the picture of a whole beam, because the round end alone would look like a spot.
                var goesOn = lit.Contains(cell + step) || cell == piece.Cell + step;
                var picture = Game.Content.Get<Picture>($"{Landscape}/beams#beam-{(goesOn ? beam : end)}");
                light[cell] = new Tile(picture) { Tint = Fading(strength) };
            }
        }
    }

    /// <summary>Shows a round spot on each cell that is not in a straight line, where no beam fits.</summary>
    private void LightSlanted()
    {
        foreach (var cell in lit.Where(cell => cell.X != piece.Cell.X && cell.Y != piece.Cell.Y))
        {
            var strength = MathF.Pow(Reach, Math.Abs(cell.X - piece.Cell.X) - 1);
            light[cell] = new Tile(Game.Content.Get<Picture>($"{Landscape}/beams#beam-spot")) { Tint = Fading(strength) };
        }
    }

    private static SKColor Fading(float strength) => SKColors.White.WithAlpha((byte)(255 * strength));

    private HashSet<Cell> FindVisibleCells() => GameObject.FindAbove<Board>()?.PlayBoard is { } board ? [.. piece.ComputeMoves(board).Where(Notices)] : [];

    private bool Notices(Cell cell) => piece.Sensor?.IsInSensors(cell) != false;
}
