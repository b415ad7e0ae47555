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
        using var screen = Card();
        foreach (var scene in new SceneTemplate[] { new BeachSample(), new DrawingGallery() })
        {
            using var game = new TestGame();
            game.Game.Display.Surface = screen;
            game.Load(scene);
            game.Step(3);
            // Everything comes to rest, so that nothing glides between two pixels.
            game.Game.Clock.Rest();
            game.Step(3);
            using var seen = screen.Snapshot();
            using var painted = game.Look();
            Assert.InRange(seen.Difference(painted, 8), 0, 0.003);
            game.ExpectNoFailures();
        }
    }

    /// <summary>While nothing changes no picture is painted, and the last one is the right one.</summary>
    [Fact]
    public void ACardRestsWithTheRightPicture()
    {
        using var screen = Card();
        using var game = new TestGame();
        using var counted = new CountedScreen(screen);
        game.Game.Display.Surface = counted;
        game.Load(new BeachSample());
        for (var i = 0; i < 3; i++)
        {
            game.Wait(0.7);
            using var rest = game.Game.Clock.Rest();
            game.Wait(0.7);
            var pictures = counted.Pictures;
            game.Wait(0.5);
            Assert.Equal(pictures, counted.Pictures);
            using var painted = game.Look();
            Assert.InRange(counted.Last!.Difference(painted, 8), 0, 0.003);
        }
        game.Game.Display.Surface = null;
        game.ExpectNoFailures();
    }

    private static CardScreen Card()
    {
        try
        {
            return new CardScreen(new(1280, 720));
        }
        catch (InvalidOperationException exception)
        {
            Assert.Skip(exception.Message);
            throw;
        }
    }

    /// <summary>Says, as the window does, that it is a card, and remembers what is on the screen.</summary>
    private sealed class CountedScreen(CardScreen screen) : ISurface, IDisposable
    {
        public GraphicsCard Card { get; } = new("A card", "", "", "");

        public int Pictures { get; private set; }

        public Snapshot? Last { get; private set; }

        public SKCanvas Begin() => screen.Begin();

        public void End()
        {
            Last?.Dispose();
            Last = screen.Snapshot();
            screen.End();
            Pictures++;
        }

        public void Dispose() => Last?.Dispose();
    }
}
