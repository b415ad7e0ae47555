using System.Runtime.InteropServices;
using Pawnhollow.Content;
using Pawnhollow.Galleries;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>Incremental rendering repaints only what has changed. The result must look like a frame that was painted completely.</summary>
[SlowTest]
public sealed class IncrementalRenderingTests : IDisposable
{
    private const double FrameTime = 1.0 / 60;

    /// <summary>
    /// In scaled or rotated pictures, single pixels depend a little on where painting starts in their row. This many may differ by more
    /// than `Tolerance`, and none by more than `MaxStep`, of 255.
    /// </summary>
    private const int MaxPixels = 50;
    private const int Tolerance = 4;
    private const int MaxStep = 32;

    private readonly TestGame game = new(AllContent.Install, AllGalleries.Install);
    private readonly Screen screen;

    public IncrementalRenderingTests() => screen = new Screen(game.Game);

    public void Dispose()
    {
        game.Game.Display.Surface = null;
        game.Dispose();
        screen.Dispose();
    }

    [Theory]
    [InlineData("Title")]
    [InlineData("BeachChapter")]
    [InlineData("MeadowChapter")]
    [InlineData("SnowChapter")]
    [InlineData("CastleChapter")]
    [InlineData("Versus")]
    [InlineData("Yard")]
    public void Incremental_frame_looks_like_full_repaint(string scene)
    {
        var random = new Random(LongTests.FirstSeed);
        game.Load(scene);
        game.Game.Display.Surface = screen;
        for (var i = 0; i < 600; i++)
        {
            // First without input, so that rare ambient animations are covered, then with random taps.
            if (i > 250 && i % 40 == 0) game.TapSomewhere(random);
            if (i == 400) game.Game.Display.Resize(960, 720);
            game.Step(1, Math.Max(FrameTime, game.Game.Display.IdleFrameTime));
            if (screen.Difference is not { } difference) continue;
            screen.Save("retouch-" + scene);
            Assert.Fail($"Picture {i} differs: {difference}");
        }
        Assert.True(screen.PartialFrames >= 300, $"Only {screen.PartialFrames} pictures were painted in parts.");
    }

    /// <summary>While a silhouette grows, it is drawn from scaled pixels. Exact ones must replace them when it stops.</summary>
    [Fact]
    public void Silhouette_is_sharp_after_it_has_grown()
    {
        game.Load("BeachChapter");
        game.Game.Display.Surface = screen;
        game.Tap("q");
        game.Step(40);
        Assert.Null(screen.Difference);
    }

    /// <summary>The idle frame rate and slow ambient animation must not delay the response to a touch.</summary>
    [Theory]
    [InlineData("Title", "sound")]
    [InlineData("MeadowChapter", "menu")]
    public void Button_press_after_long_idle_shows_in_next_frame(string scene, string button)
    {
        game.Load(scene);
        screen.Compares = false;
        game.Game.Display.Surface = screen;
        while (game.Game.Clock.RealTime < 40) game.Step(1, Math.Max(FrameTime, game.Game.Display.IdleFrameTime));
        var place = game.Game.Input.Find(button)!.Value;
        var (x, y) = ((int)place.X, (int)place.Y);
        Assert.DoesNotContain(screen.Changed, part => part.Contains(x, y));
        game.Game.Input.Press(place);
        game.Step();
        Assert.Contains(screen.Changed, part => part.Contains(x, y));
        Assert.Equal(0, game.Game.Display.IdleFrameTime);
    }

    /// <summary>Simulates a window without a GPU. For comparison, each frame is also painted completely on a second canvas.</summary>
    private sealed class Screen(Game game) : ISurface, IDisposable
    {
        private SKSurface? surface;
        private SKSurface? whole;

        public bool KeepsPixels => true;

        /// <summary>Whether each frame is also painted completely for comparison, which is slow.</summary>
        public bool Compares { get; set; } = true;

        /// <summary>Number of frames that were painted in parts.</summary>
        public int PartialFrames { get; private set; }

        /// <summary>Regions repainted in the last frame.</summary>
        public IReadOnlyList<SKRectI> Changed { get; private set; } = [];

        /// <summary>Describes how the last frame differs from the complete one; null if it does not.</summary>
        public string? Difference { get; private set; }

        public SKCanvas Begin()
        {
            var size = game.Display.Size;
            if (surface is null || surface.Canvas.DeviceClipBounds.Size != size)
            {
                Dispose();
                var info = new SKImageInfo(size.Width, size.Height, SKImageInfo.PlatformColorType, SKAlphaType.Opaque);
                (surface, whole) = (SKSurface.Create(info), SKSurface.Create(info));
            }
            return surface.Canvas;
        }

        public void End()
        {
        }

        public void End(IReadOnlyList<SKRectI>? changed)
        {
            Changed = changed ?? [SKRectI.Create(game.Display.Size)];
            if (changed is null || !Compares) return;
            PartialFrames++;
            game.Display.DrawAgain(whole!.Canvas);
            Difference ??= Compare();
        }

        public void Save(string name)
        {
            using var retouched = new Snapshot(surface!.Snapshot());
            using var wanted = new Snapshot(whole!.Snapshot());
            retouched.Save(Path.Combine(TestGame.PictureFolder, name + ".png"));
            wanted.Save(Path.Combine(TestGame.PictureFolder, name + "-wanted.png"));
        }

        public void Dispose()
        {
            surface?.Dispose();
            whole?.Dispose();
        }

        private string? Compare()
        {
            var seen = MemoryMarshal.Cast<byte, uint>(surface!.PeekPixels().GetPixelSpan());
            var wanted = MemoryMarshal.Cast<byte, uint>(whole!.PeekPixels().GetPixelSpan());
            if (seen.SequenceEqual(wanted)) return null;
            var (box, count, most) = (SKRectI.Empty, 0, 0);
            for (var i = 0; i < seen.Length; i++)
            {
                var step = 0;
                for (var shift = 0; shift < 32; shift += 8) step = Math.Max(step, Math.Abs((int)(seen[i] >> shift & 255) - (int)(wanted[i] >> shift & 255)));
                if (step <= Tolerance) continue;
                most = Math.Max(most, step);
                var pixel = SKRectI.Create(i % game.Display.Size.Width, i / game.Display.Size.Width, 1, 1);
                box = count++ == 0 ? pixel : SKRectI.Union(box, pixel);
            }
            return count <= MaxPixels && most <= MaxStep ? null : $"{count} pixels in {box}, by {most} at most.";
        }
    }
}
