using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>The film at the start of the story ends with the first lesson.</summary>
public sealed class OpeningFilmTests
{
    [Fact]
    public void Flower_in_opening_film_hops_when_tapped()
    {
        using var game = new TestGame(AllContent.Install);
        game.Load(nameof(OpeningFilm));
        game.Wait(27);
        var film = game.Game.Scenes.All<CutsceneView>().Single();
        var flower = film.GameObject.AllBelow<Sprite>().Select(one => one.GameObject.Parent!).Single(one => one.Name == "flower 2");
        var place = flower.WorldPosition;
        var onScreen = game.Game.Display.Camera!.ToScreen(place);
        for (var touch = 0; touch < 3; touch++)
        {
            game.Tap(onScreen);
            game.Wait(0.1);
            Assert.True(flower.WorldPosition.Y > place.Y + 0.1f, $"After touch {touch} it stays where it was.");
            game.Tap(onScreen);
            game.Wait(0.5);
            Assert.Equal(place, flower.WorldPosition);
        }
        game.ExpectNoFailures();
    }
}
