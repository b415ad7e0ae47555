using System.Runtime.InteropServices;
using Pawnhollow.Content;
using Pawnhollow.Galleries;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>In each picture only what has changed is painted again, and nobody must see that: it is like one that was painted whole.</summary>
[SlowTest]
public sealed class RetouchTests : IDisposable
{
    private const double FrameTime = 1.0 / 60;

    /// <summary>
    /// Where a picture is stretched or turned, single pixels depend a little on where in their row one begins to paint. So many of them may differ
    /// by more than a breath, and none by more than this, of 255.
    /// </summary>
    private const int MaxPixels = 50;
    private const int Breath = 4;
    private const int MaxStep = 32;

    private readonly TestGame game = new(AllContent.Install, AllGalleries.Install);
    private readonly Screen screen;

    public RetouchTests() => screen = new Screen(game.Game);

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
    public void NobodySeesWhatWasPaintedAgain(string scene)
    {
        var random = new Random(LongTests.FirstSeed);
        game.Load(scene);
        game.Game.Display.Surface = screen;
        for (var i = 0; i < 600; i++)
        {
            // First the game rests, so that all that only comes now and then is seen, and then somebody taps anywhere.
            if (i > 250 && i % 40 == 0) game.TapSomewhere(random);
            if (i == 400) game.Game.Display.Resize(960, 720);
            game.Step(1, Math.Max(FrameTime, game.Game.Display.IdleFrameTime));
            if (screen.Difference is not { } difference) continue;
            screen.Save("retouch-" + scene);
            Assert.Fail($"Picture {i} differs: {difference}");
        }
        Assert.True(screen.Retouched >= 300, $"Only {screen.Retouched} pictures were painted in parts.");
    }

    /// <summary>However few pictures there were before, and whatever breathes: the button sinks in the next one.</summary>
    [Theory]
    [InlineData("Title", "sound")]
    [InlineData("MeadowChapter", "menu")]
    public void ATouchAfterALongRestIsAnsweredInTheNextPicture(string scene, string button)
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

    /// <summary>A window without a graphics card, and beside it a canvas on which each picture is painted whole.</summary>
    private sealed class Screen(Game game) : ISurface, IDisposable
    {
        private SKSurface? surface;
        private SKSurface? whole;

        public bool KeepsPixels => true;

        /// <summary>Whether each picture is painted whole as well, which takes long.</summary>
        public bool Compares { get; set; } = true;

        /// <summary>How many pictures were painted in parts.</summary>
        public int Retouched { get; private set; }

        /// <summary>Where the last picture was painted.</summary>
        public IReadOnlyList<SKRectI> Changed { get; private set; } = [];

        /// <summary>What is wrong with the last picture.</summary>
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
            Retouched++;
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
                if (step <= Breath) continue;
                most = Math.Max(most, step);
                var pixel = SKRectI.Create(i % game.Display.Size.Width, i / game.Display.Size.Width, 1, 1);
                box = count++ == 0 ? pixel : SKRectI.Union(box, pixel);
            }
            return count <= MaxPixels && most <= MaxStep ? null : $"{count} pixels in {box}, by {most} at most.";
        }
    }
}
