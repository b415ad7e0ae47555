using Pawnhollow.Benchmarks;
using Pawnhollow.Content;
using Pawnhollow.Galleries;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>Players see the game through a graphics card; all other tests look at pictures painted without one.</summary>
public sealed class CardTests
{
    [Fact]
    public void AGraphicsCardShowsTheSamePicture()
    {
        using var surface = Card();
        foreach (var scene in new SceneTemplate[] { new BeachSample(), new DrawingGallery() })
        {
            using var game = new TestGame();
            game.Game.Display.Surface = surface;
            game.Load(scene);
            game.Step(3);
            // Everything comes to rest, so that nothing glides between two pixels.
            game.Game.Clock.Pause();
            game.Step(3);
            using var seen = surface.Snapshot();
            using var painted = game.TakeSnapshot();
            Assert.InRange(seen.Difference(painted, 8), 0, 0.003);
            game.ExpectNoFailures();
        }
    }

    /// <summary>While nothing changes no picture is painted, and the last one is the right one.</summary>
    [Fact]
    public void ACardRestsWithTheRightPicture()
    {
        using var surface = Card();
        using var game = new TestGame();
        using var counted = new CountedScreen(surface);
        game.Game.Display.Surface = counted;
        game.Load(new BeachSample());
        for (var i = 0; i < 3; i++)
        {
            game.Wait(0.7);
            using var rest = game.Game.Clock.Pause();
            game.Wait(0.7);
            var pictures = counted.Pictures;
            game.Wait(0.5);
            Assert.Equal(pictures, counted.Pictures);
            using var painted = game.TakeSnapshot();
            Assert.InRange(counted.Last!.Difference(painted, 8), 0, 0.003);
        }
        game.Game.Display.Surface = null;
        game.ExpectNoFailures();
    }

    private static GpuTestSurface Card()
    {
        try
        {
            return new GpuTestSurface(new(1280, 720));
        }
        catch (InvalidOperationException exception)
        {
            Assert.Skip(exception.Message);
            throw;
        }
    }

    /// <summary>Says, as the window does, that it is a card, and remembers what is on the screen.</summary>
    private sealed class CountedScreen(GpuTestSurface surface) : ISurface, IDisposable
    {
        public GpuInfo Card { get; } = new("A card", "", "", "");

        public int Pictures { get; private set; }

        public Snapshot? Last { get; private set; }

        public SKCanvas Begin() => surface.Begin();

        public void End()
        {
            Last?.Dispose();
            Last = surface.Snapshot();
            surface.End();
            Pictures++;
        }

        public void Dispose() => Last?.Dispose();
    }
}
