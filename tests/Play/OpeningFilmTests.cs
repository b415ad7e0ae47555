using System.Numerics;
using Pawnhollow.Content;
using Pawnhollow.Scenes;

namespace Pawnhollow.Tests;

/// <summary>The film at the start of the story ends with the first lesson.</summary>
public sealed class OpeningFilmTests
{
    [Fact]
    public void Film_is_skipped_after_pause_but_not_by_drumming()
    {
        using var game = new TestGame(AllContent.Install);
        game.Load(nameof(OpeningFilm));
        game.Tap(new Vector2(300, 400));
        game.Step();
        var button = game.Game.Input.Find("go on")!.Value;
        for (var touch = 0; touch < 12; touch++)
        {
            game.Wait(0.4);
            game.Tap(button);
        }
        game.Wait(1.1);
        Assert.Equal(nameof(OpeningFilm), game.Game.Scenes.Active!.Name);
        Assert.Null(game.Game.Scenes.PersistentScene.Find<TransitionScreen>());
        game.Tap(button);
        game.WaitForExternal(() => game.Game.Scenes.Active!.Name != nameof(OpeningFilm));
        game.ExpectNoFailures();
    }

    /// <summary>The large button appears just before the part of the film that teaches the first move. A child must not miss it.</summary>
    [Fact]
    public void Drumming_does_not_skip_end_of_film()
    {
        using var game = new TestGame(AllContent.Install);
        game.Load(nameof(OpeningFilm));
        game.Wait(Opening.Timeout - 1);
        for (var touch = 0; touch < 9; touch++)
        {
            game.Tap(game.Game.Input.Find("go on") ?? new Vector2(300, 400));
            game.Wait(0.4);
        }
        game.Wait(0.7);
        Assert.Null(game.Game.Scenes.PersistentScene.Find<TransitionScreen>());
        game.Tap("go on");
        game.WaitForExternal(() => game.Game.Scenes.Active!.Name != nameof(OpeningFilm));
        game.ExpectNoFailures();
    }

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
