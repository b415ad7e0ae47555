/*
 * Checks what ends up on the screen: repainting of changed areas, drawing order, masks, meshes and
 * cached content. The tests build a small scene in front of the constructor's camera and read
 * pixels from a snapshot, or from a MemoryScreen if the result of running frames matters. One unit
 * is 80 pixels and the origin appears at (640, 360). The nested visuals supply cases the sprites
 * don't: Broken fails while drawing, and Banner paints through a RenderCache.
 */
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Tests;

public sealed class RenderingTests : IDisposable
{
    private static readonly SKColor Red = new(255, 0, 0), Green = new(0, 255, 0), Nothing = SKColors.Black;

    private readonly TestGame game = new();
    private readonly Camera camera;

    public RenderingTests() => camera = game.Add(new Camera());

    public void Dispose() => game.Dispose();

    [Fact]
    public void Incremental_frame_equals_full_repaint()
    {
        using var screen = new MemoryScreen(game.Game);
        game.Game.Display.Resize(640, 360);
        game.Game.Display.Surface = screen;
        var pictures = new[] { "tests/tile", "tests/squares#green", "tests/squares#red" }.Select(game.Game.Content.Get<Picture>).ToArray();
        var ground = game.Add(new TileMap());
        for (var x = -12; x < 12; x++)
        {
            // The mask with 1 gives 0 or 1 for negative numbers too, where % could give -1. For
            // example, x = -2 and y = -3 give 1, and so the second picture.
            for (var y = -8; y < 8; y++) ground[new Cell(x, y)] = new Tile(pictures[(x * x + y) & 1]) { Turn = x * y % 5 == 0 ? 90 : 0 };
        }
        var walker = game.Add(new Sprite("tests/squares#red"));
        var above = game.Add(new TileMap { Order = 5 });
        above[new Cell(0, 0)] = new Tile(pictures[2]) { MirroredX = true };
        var banner = game.Add(new Banner { Order = 3 });
        // A fixed seed makes a failing change happen again in the next run.
        var random = new Random(3);
        var changes = new Action[]
        {
            () => walker.GameObject.Position += new Vector2(random.NextSingle(), 0.3f),
            () => walker.GameObject.Scale *= 0.9f,
            () => ground[new Cell(random.Next(5), random.Next(5))] = null,
            () => ground[new Cell(random.Next(5), random.Next(5))] = new Tile(pictures[2]),
            () => ground.GameObject.Position += new Vector2(0.25f, 0),
            () => above.Opacity -= 0.1f,
            () => camera.GameObject.Position += new Vector2(random.NextSingle(), random.NextSingle()),
            () => camera.Size *= 0.95f,
            () => game.Game.Display.Resize(random.Next(300, 900), random.Next(200, 600)),
            () => game.Game.Display.Background = new SKColor(1, 2, (byte)random.Next(255)),
            () => banner.Colour = Green,
            () => banner.GameObject.Position += new Vector2(random.NextSingle(), -0.4f),
        };
        for (var i = 0; i < 33; i++)
        {
            // With 12 changes and 33 rounds, the first nine run three times and the others twice.
            // Changes add up, so later rounds test them on a scene that has already moved.
            changes[i % changes.Length]();
            game.Step(3);
            using var seen = screen.Snapshot();
            using var fresh = game.TakeSnapshot();
            // Compares what the screen gathered over many frames with a full repaint. Less than
            // 0.05 % of the pixels may differ.
            Assert.True(seen.Difference(fresh, 1) < 0.0005, $"After change {i}, {seen.Difference(fresh, 1):P2} of the pixels differ.");
        }
        game.ExpectNoFailures();
    }

    /// <summary>
    /// Two sprites start at the same place, and a change is applied to them. The flag tells whether
    /// the second must end up on top. Most cases set two rules against each other: with order 1 on
    /// the first and elevation 1 on the second, the first wins, so order counts before height. A
    /// sprite in a group is compared by the group's order and layer, not its own.
    /// </summary>
    public static TheoryData<string, Action<Sprite, Sprite>, bool> Orders => new()
    {
        { "later in the tree", (_, _) => { }, true },
        { "lower on the screen", (first, _) => first.GameObject.Position = new(0, -0.1f), false },
        { "height before place", (first, second) => { first.GameObject.Position = new(0, -0.1f); second.GameObject.Elevation = 1; }, true },
        { "order before height", (first, second) => { first.Order = 1; second.GameObject.Elevation = 1; }, false },
        { "layer before order", (first, second) => { first.Order = 1; second.Layer = "Gameplay"; }, true },
        { "in a group behind the other", (first, second) => { second.Order = 9; second.GameObject.Add(new SortingGroup { Order = -1 }); }, false },
        { "in a group above the other", (first, second) => { second.Order = -9; second.GameObject.Add(new SortingGroup { Layer = "UI" }); }, true },
    };

    /// <summary>
    /// Delegates can't be serialized, so the cases are listed when the test runs, not at discovery.
    /// </summary>
    [Theory, MemberData(nameof(Orders), DisableDiscoveryEnumeration = true)]
    public void Visuals_are_drawn_by_layer_order_height_and_position(string why, Action<Sprite, Sprite> change, bool second)
    {
        var (a, b) = (game.Add(new Sprite("tests/squares#red")), game.Add(new Sprite("tests/squares#green")));
        // Shifts the second sprite so that it overlaps the first. The pixel at (645, 365) is then
        // 25 pixels into the green group, beyond its blue corner.
        b.Origin = new(20, 20);
        change(a, b);
        using var look = game.TakeSnapshot();
        Assert.True(second == (look[645, 365] == Green), why);
    }

    [Fact]
    public void SortingGroup_keeps_order_of_its_parts_at_any_height()
    {
        // The hat is higher on the screen than the red square, which alone would put it behind.
        // Inside the group, its later place in the tree keeps it in front.
        var hat = new Sprite("tests/squares#green") { Origin = new(20, 20) };
        game.Add(
            new GameObject("Piece", new SortingGroup(), new Sprite("tests/squares#red")) { new GameObject("Hat", hat) { Position = new(0, 0.1f) } });
        using var look = game.TakeSnapshot();
        Assert.Equal(Green, look[645, 355]);
    }

    [Theory]
    [InlineData(Masking.None, true, true)]
    [InlineData(Masking.Inside, true, false)]
    [InlineData(Masking.Outside, false, true)]
    public void Mask_cuts_only_sprites_that_use_masking(Masking masking, bool inside, bool outside)
    {
        game.Add(new GameObject("Card", new SortingGroup())
        {
            new GameObject("Hole", new Mask(), new Sprite("tests/squares#red")),
            new GameObject("Picture", new Sprite("tests/squares#green") { Origin = new(0, 20), Masking = masking }),
        });
        // Stands outside the group of the mask, one unit up at y = 280. It must stay red in the
        // three cases, even when it uses Masking.Outside itself.
        game.Add(new GameObject("Elsewhere",
            new Sprite("tests/squares#red") { Masking = masking == Masking.Outside ? masking : Masking.None })
        { Position = new(0, 1) });
        using var look = game.TakeSnapshot();
        // The red square of the hole reaches 20 pixels from the middle, so x = 655 is inside and x
        // = 670 outside. With Masking.Outside the inner pixel is black, so the hole itself isn't
        // painted red.
        Assert.Equal([inside ? Green : Nothing, outside ? Green : Nothing, Red], [look[655, 360], look[670, 360], look[640, 280]]);
    }

    [Fact]
    public void Visual_that_fails_to_draw_is_skipped_and_logged()
    {
        game.Add(new GameObject("Broken", new Broken()));
        game.Add(new Sprite("tests/squares#red"));
        using var look = game.TakeSnapshot();
        Assert.Equal(Red, look[640, 360]);
        Assert.Contains(game.Failures, line => line.Contains("Broken") && line.Contains("no paint"));
    }

    private sealed class Broken : Visual
    {
        public override SKRect Bounds => new(0, 0, 1, 1);

        protected override void Draw(SKCanvas canvas)
        {
            // Leaves a Save without its Restore when the exception is thrown, so the next visual
            // is drawn after an unbalanced canvas call.
            canvas.Save();
            throw new InvalidOperationException("no paint");
        }
    }

    [Fact]
    public void Mesh_of_one_colour_keeps_its_holes()
    {
        // Hides the field of the same name, so this game needs its own camera.
        using var game = new TestGame();
        game.Add(new Camera());
        var mesh = new Mesh();
        mesh.SetPoints([new(-2, -2), new(2, -2), new(2, 2), new(-2, 2), new(-1, -1), new(1, -1), new(1, 1), new(-1, 1)]);
        // Joins the outer corners 0 to 3 with the inner corners 4 to 7 into a ring of eight
        // triangles. For i = 0 they are (0, 1, 4) and (4, 1, 5); for i = 3 the remainder wraps
        // round to (3, 0, 7) and (7, 0, 4).
        mesh.SetTriangles(
            [.. Enumerable.Range(0, 4).SelectMany(i => new[] { i, (i + 1) % 4, 4 + i, 4 + i, (i + 1) % 4, 4 + (i + 1) % 4 })]);
        var blue = new SKColor(0x20, 0x40, 0xff);
        mesh.SetColours([.. Enumerable.Repeat(blue, 8)]);
        game.Add(mesh);
        using var look = game.TakeSnapshot();
        // 120 pixels are 1.5 units, between the inner edge at 1 and the outer edge at 2. The
        // middle is in the hole, and 170 pixels are beyond the edge.
        Assert.Equal([blue, blue, SKColors.Black, SKColors.Black],
            [look[640 - 120, 360], look[640, 360 + 120], look[640, 360], look[640 + 170, 360]]);
        game.ExpectNoFailures();
    }

    /// <summary>The first frame paints the content, later frames copy its cached pixels. Both must leave out the hidden rectangle.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(4)]
    public void RenderCache_does_not_draw_hidden_rectangle(int frames)
    {
        using var screen = new MemoryScreen(game.Game);
        game.Game.Display.Surface = screen;
        game.Add(new Banner { Hidden = new(600, 360, 680, 380) });
        game.Step(frames);
        using var look = screen.Snapshot();
        // Red with alpha 128 over black. Painting the content twice in a frame would give about
        // 192 instead.
        var red = new SKColor(128, 0, 0);
        // The right and bottom edges are exclusive: (679, 379) is hidden, but x = 680 and y = 380
        // are drawn.
        Assert.Equal([Nothing, Nothing, red, red, red, red],
            [look[600, 360], look[679, 379], look[599, 370], look[680, 370], look[640, 359], look[640, 380]]);
    }

    /// <summary>Uses a render cache, like content that takes long to paint.</summary>
    private sealed class Banner : Visual
    {
        private RenderCache<SKColor>? cache;

        public SKColor Colour { get; set; } = Red;

        public SKRectI Hidden { get; init; }

        public override SKRect Bounds => new(-150, -20, 150, 40);

        protected override void Draw(SKCanvas canvas)
        {
            cache ??= new(Game.Display);
            // The colour is the key of the cached pixels. Whatever else the callback came to
            // depend on would have to be part of the key, or old pixels could stay.
            cache.Draw(canvas, Bounds, Colour, target =>
            {
                using var paint = new SKPaint { Color = Colour.WithAlpha(128), IsAntialias = true };
                target.DrawOval(Bounds, paint);
            }, Hidden);
        }

        protected override void OnDestroyed() => cache?.Dispose();
    }
}
