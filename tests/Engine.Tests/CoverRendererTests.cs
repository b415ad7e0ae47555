/*
 * Checks that a cover goes on moving while the main thread is busy, and that the content behind it
 * is finished when the cover is removed. The tests give the display a Screen, which draws into a
 * bitmap and, at the end of a frame, notes the red of one pixel. Pendulum fills the cover with a
 * red that rises with the display's time, so the noted values show whether the cover moved. Slow
 * makes creation take long, and Land paints full red, which marks the pictures where it is on top.
 */
using SkiaSharp;

namespace Pawnhollow.Tests;

public sealed class CoverRendererTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly Screen screen = new();

    public void Dispose()
    {
        game.Game.Display.Surface = null;
        game.Dispose();
    }

    [Fact]
    public void Cover_keeps_animating_during_long_work()
    {
        var cover = game.Add(new Canvas("Cover", 1) { new Pendulum().Fill() });
        game.Game.Display.Surface = screen;
        game.Game.Display.Cover = cover;
        game.Step();
        // Forgets the frames drawn so far, so that the checks below count just those drawn during
        // the slow creation.
        screen.Colours.Clear();

        // Three sleeps of 40 ms block creation for at least 120 ms, and at least three pictures
        // must reach the screen in that time.
        game.Add(new GameObject("Slow", new Slow(), new Slow(), new Slow()) { new GameObject("Land", new Land()) });
        Assert.True(screen.Colours.Count >= 3, $"Only {screen.Colours.Count} pictures were seen.");
        Assert.Equal(screen.Colours.Count, screen.Colours.Distinct().Count());
        // Together with the check for duplicates, this proves that the red rises strictly from one
        // picture to the next.
        Assert.Equal(screen.Colours.Order(), screen.Colours);

        game.Step();
        // The first Land has Order 0 and must stay hidden behind the cover, while the second, with
        // Order 2, must be drawn over it.
        Assert.DoesNotContain(Land.Colour.Red, screen.Colours);
        var sign = game.Add(new GameObject("Sign", new Land { Order = 2 }));
        game.Step();
        Assert.Equal(Land.Colour.Red, screen.Colours[^1]);
        game.RunOnMainThread(sign.DestroyNow);
        game.Step();
        Assert.NotEqual(Land.Colour.Red, screen.Colours[^1]);
        game.Game.Display.Cover = null;
        game.RunOnMainThread(cover.GameObject.Destroy);
        game.Step(2);
        Assert.Equal(Land.Colour.Red, screen.Colours[^1]);
        game.ExpectNoFailures();
    }

    [Fact]
    public void Content_behind_cover_is_complete_when_cover_is_removed()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        using (var own = new Game(new GameSettings { DataFolder = folder }))
        {
            var display = own.Display;
            var home = own.Scenes.PersistentScene;
            var cover = new Canvas("Cover", 1) { new Pendulum().Fill() };
            own.InMainThread(() =>
            {
                home.Add(new GameObject("Camera", new Camera()));
                home.Add(new GameObject("Still", new Sprite("tests/clouds#left") { IsStatic = true }) { Position = new(-6, 0) });
                home.Add(new GameObject("Cloud", new Sprite("tests/clouds#right") { Order = 1 }));
                display.Cover = cover;
                home.Add(cover);
            });
            display.Surface = screen;
            own.Step(0.02);
            while (display.IsPaintingAhead) own.Step(0.02);

            own.InMainThread(cover.GameObject.Destroy);
            own.Step(0.02);
            using var seen = screen.Look();
            using var wanted = display.Snapshot();
            // Without this check, two pictures that are both black would pass the comparison
            // below.
            Assert.All([seen[200, 400], seen[700, 400]], colour => Assert.NotEqual(SKColors.Black, colour));
            Assert.Equal(0, seen.Difference(wanted));
            display.Surface = null;
        }
        Directory.Delete(folder, true);
    }

    private sealed class Slow : Component
    {
        protected override void OnCreated() => Thread.Sleep(40);
    }

    /// <summary>Fills the screen with a brighter red than the cover ever reaches, so that tests can tell them apart.</summary>
    private sealed class Land : Component, IOverlay
    {
        public static readonly SKColor Colour = new(255, 0, 0);

        public int Order { get; init; }

        public void Draw(SKCanvas canvas) => canvas.Clear(Colour);
    }

    /// <summary>Content of the cover. Its red grows with each frame, so that no two frames look the same.</summary>
    private sealed class Pendulum() : Element("Pendulum")
    {
        private double last;
        private byte red;

        protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
        {
            // A second drawing at the same time keeps its colour. Tests must stay below 255
            // advances, as the byte would then match Land and wrap to 0.
            if (Game.Display.Now > last) red++;
            last = Game.Display.Now;
            canvas.Clear(new SKColor(red, 0, 0));
        }
    }

    /// <summary>Records the red value of each frame.</summary>
    private sealed class Screen : ISurface
    {
        private readonly SKBitmap pixels = new(1280, 720);

        public List<byte> Colours { get; } = [];

        public SKCanvas? Begin() => new(pixels);

        public Snapshot Look() => new(SKImage.FromBitmap(pixels));

        /// <summary>
        /// The point is the centre of the 1280 x 720 bitmap.
        /// </summary>
        public void End() => Colours.Add(pixels.GetPixel(640, 360).Red);
    }
}
