using Pawnhollow.Benchmarks;
using Pawnhollow.Content;
using Pawnhollow.Galleries;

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
}
