/*
 * Build composes a fixed picture in layers: the sea with its sky, two tile maps derived from
 * Board, then flowers, objects, figures and side water at pixel positions set by hand. Squares and
 * Shore both ask IsLand about Board, so a change to its strings reshapes the sand and the
 * shoreline together. The markers and figures don't follow such a change and have to be moved
 * separately.
 */
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Galleries;

/// <summary>The first board of the beach without rules. Tests compare how the CPU and the GPU render it.</summary>
public sealed class BeachSample : SceneTemplate
{
    /// <summary>The cells of the board: "." is land, "~" is water, and "O" is the water around the octopus.</summary>
    private static readonly string[] Board = ["~~~~..~~~", "....OO.~~", "....OO...", "...~..~~~"];

    /// <summary>
    /// The eight squares around the king's, which is column 1, row 2. Squares are 80 pixels wide
    /// and 72 high: column 0, row 1 has its centre at 250 + 40 = 290 and 206 + 72 + 36 = 314.
    /// </summary>
    private static readonly (int X, int Y)[] Markers =
        [(290, 314), (370, 304), (450, 314), (290, 386), (450, 386), (290, 458), (370, 458), (450, 458)];

    public override void Build(Scene scene)
    {
        scene.Add(new GameObject("Camera", new Camera()) { Position = At(640, 360) });
        scene.Add(Sea());
        var tiles = scene.Game.Content;
        scene.Add(new GameObject("Squares", Squares(tiles)) { Position = At(250, 206) });
        // This origin lies 40 pixels left of and 36 above that of the squares, half a square each
        // way, so that the shore tiles are centred on the corners of the squares.
        scene.Add(new GameObject("Shore", Shore(tiles)) { Position = At(210, 170) });
        foreach (var (x, y) in Markers) scene.Add(new GameObject("Flower", new Sprite("markers/go") { Order = 10 }) { Position = At(x, y) });
        scene.Add(Stand("beach/things/boat", 150, 236, 0.8f));
        scene.Add(Stand("items/coin", 450, 412));
        scene.Add(Stand("items/coin", 690, 268));
        scene.Add(Stand("beach/things/shell", 850, 412));
        scene.Add(Stand("beach/things/sea-grass", 596, 446, 0.7f));
        scene.Add(Stand("beach/things/starfish", 705, 468, 0.8f));
        scene.Add(new GameObject("King", new Puppet("pieces/king") { Order = 20 }, new Animator()) { Position = At(370, 412) });
        scene.Add(new GameObject("Octopus", new Puppet("beach/octopus") { Order = 20 }, new Animator()) { Position = At(650, 390) });
        scene.Add(new GameObject("Left", new Sprite("beach/side-water-left") { Order = 30, IsStatic = true }) { Position = At(0, 300) });
        scene.Add(new GameObject("Right", new Sprite("beach/side-water-right") { Order = 30, IsStatic = true }) { Position = At(960, 300) });
    }

    /// <summary>Converts a point of the window, in pixels from its upper left corner, to world units.</summary>
    private static Vector2 At(float x, float y) => new Vector2(x, -y) / Units.PixelsPerUnit;

    private static GameObject Stand(string picture, float x, float y, float size = 1) =>
        new(picture, new Sprite(picture) { Order = 20 }) { Position = At(x, y), Scale = new(size) };

    private static GameObject Sea()
    {
        var water = new SKRect(-640, 0, 1920, 650);
        var sea = new GameObject("Sea")
        {
            new GameObject("Depth", new Pattern("beach/water#water-depth", water) { IsStatic = true, Order = -30 }),
            new GameObject("Glints", new Pattern("beach/water#water-glints", water) { Repeat = new(640, 720), Order = -20 }),
        };
        sea.Add(new GameObject("Sky", new Pattern("beach/far#far-sky", new SKRect(-640, 0, 1920, 360)) { IsStatic = true, Order = -50 })
        {
            Position = At(0, -359),
        });
        foreach (var part in new[] { "sun", "cloud-1", "cloud-2", "lighthouse" })
            sea.Add(new GameObject(part, new Sprite("beach/far#far-" + part) { IsStatic = true, Order = -40 }) { Position = At(0, -359) });
        for (var i = 1; i <= 3; i++)
            sea.Add(new GameObject("Waves",
                new Pattern($"beach/water#water-waves-{i}", water) { Repeat = new(640, 720), Order = -20 }, new Drift(i)));
        // Moves the sea with its children 70 pixels down. The sky parts, placed 359 up within it,
        // thus have their origin 289 pixels above the window's upper edge.
        sea.Position = At(0, 70);
        return sea;
    }

    private static TileMap Squares(Catalogue content)
    {
        var map = new TileMap { Order = -10 };
        foreach (var (column, row) in Places(Board[0].Length, Board.Length))
        {
            if (!IsLand(column, row)) continue;
            var shade = (column + row) % 2 == 0 ? "dark" : "light";
            // Row 0 goes to cell row -1, so later rows lie further down. The formula spreads
            // variants 1 to 4 without randomness, which keeps renderings comparable: column 5, row
            // 0 gives 35 % 4 + 1 = 4, hence "sand-light-4".
            map[new Cell(column, -1 - row)] =
                new Tile(content.Get<Picture>($"beach/tiles#sand-{shade}-{(column * 7 + row * 5 + column * row) % 4 + 1}"));
        }
        return map;
    }

    /// <summary>
    /// Places shore tiles on the corners between four cells. The picture depends on which of the four are land; some corners need none.
    /// </summary>
    private static TileMap Shore(Catalogue content)
    {
        var map = new TileMap { Order = -9 };
        foreach (var (column, row) in Places(Board[0].Length + 1, Board.Length + 1))
        {
            // The digits stand for upper left, upper right, lower left and lower right, with 1 for
            // land. Corner (4, 0) touches land only at its lower right, which gives "0001".
            var kind = string.Concat(new[] { (-1, -1), (0, -1), (-1, 0), (0, 0) }
                .Select(step => IsLand(column + step.Item1, row + step.Item2) ? '1' : '0'));
            if (content.Find<Picture>("beach/tiles#shore-" + kind) is { } shore) map[new Cell(column, -1 - row)] = new Tile(shore);
        }
        return map;
    }

    private static IEnumerable<(int Column, int Row)> Places(int columns, int rows) =>
        Enumerable.Range(0, rows).SelectMany(row => Enumerable.Range(0, columns).Select(column => (column, row)));

    /// <summary>
    /// The bounds are checked before the lookup because Shore also asks about cells just outside
    /// the board. Those count as no land.
    /// </summary>
    private static bool IsLand(int column, int row) =>
        row >= 0 && row < Board.Length && column >= 0 && column < Board[row].Length && Board[row][column] == '.';
}
