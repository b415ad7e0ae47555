using System.Numerics;
using Pawnhollow.Content;
using Pawnhollow.Framework;
using Pawnhollow.Galleries;
using Pawnhollow.Scenes;

namespace Pawnhollow.Tests;

public sealed class WidgetGalleryTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install, AllGalleries.Install);
    private readonly Scene scene;

    public WidgetGalleryTests() => scene = game.Load(new WidgetGallery());

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    [Fact]
    public void Every_cover_appears_and_disappears()
    {
        game.Load(nameof(CoverGallery));
        var names = game.Game.Content.Names<TransitionerTemplate>().ToArray();
        Assert.NotEmpty(names);
        foreach (var name in names)
        {
            game.Tap(name);
            game.Until(() => game.Game.Display.Cover is not null);
            game.SavePicture($"cover-{name}");
            game.Until(() => game.Game.Scenes.PersistentScene.All<MonoTransitioner>().FirstOrDefault() is null);
        }
        game.SavePicture("covers");
    }

    [Fact]
    public void TimedButton_acts_only_if_held_to_the_end()
    {
        var timer = scene.Find<TimedButton>()!;
        var failures = 0;
        timer.Failed += () => failures++;
        Hold(0.8);
        game.SavePicture("widgets");
        Assert.Equal(1, failures);
        // The ring has not drained yet, so the second try needs less time.
        Hold(1.2);
        Assert.Equal(1, failures);
        Assert.Equal(1, scene.All<Image>().First(image => image.GameObject.Name == "place-crown").Opacity);
        game.Wait(1);
        Assert.Equal(0, timer.Progress);

        void Hold(double seconds)
        {
            var place = game.Game.Input.Find("star timer/star")!.Value;
            game.Game.Input.Press(place);
            game.Wait(seconds);
            game.Game.Input.Release(place);
            game.Step(2);
        }
    }

    [Fact]
    public void Question_takes_yes_or_no_and_blocks_controls_behind_it()
    {
        game.Tap("ask");
        game.Wait(0.6);
        game.SavePicture("widgets-question");
        game.Tap("try");
        game.Wait(0.4);
        Assert.Equal("No", Said());
        // The tap did not reach the button behind the question.
        Assert.Equal("", scene.Find<ErrorDisplayer>(includeInactive: true)!.ErrorMessage);
        game.Tap("ask");
        game.Wait(0.6);
        game.Tap("Pebblecap.Ok");
        game.Wait(0.4);
        Assert.Equal("Yes", Said());
        game.Tap("try");
        game.Wait(0.3);
        game.SavePicture("widgets-error");
        Assert.Equal("No name yet!", scene.Find<ErrorDisplayer>()!.ErrorMessage);
        Assert.True(scene.Find<ErrorDisplayer>()!.GameObject.IsActiveInTree);

        string Said() => scene.All<Label>().First(label => label.GameObject.Parent!.Name == "Question" && label.FontSize == 40).Text;
    }

    [Fact]
    public void Widget_buttons_switch_views_and_states_and_open_link()
    {
        var queen = scene.All<GameObjectView>().First(gameObjectView => gameObjectView.GameObject.Name == "Queen");
        game.Tap("show");
        game.Wait(0.5);
        Assert.Equal(0, queen.Opacity);
        game.Tap("show");
        game.Tap("flag");
        game.Tap("state");
        game.Wait(0.8);
        Assert.Equal(1, queen.Opacity);
        Assert.Equal(new Vector2(0, 1), scene.Find<PolygonAnimator>()!.GameObject.Get<Polygon>().NormalizedPoints[0]);
        Assert.Equal(0, scene.All<Tag>().First(tag => tag.Text == "Hello!").Opacity);
        string? opened = null;
        game.Game.Browser.Opener = address => (opened = address) is not null;
        game.Tap("link");
        Assert.Equal("https://pawnhollow.example/", opened);
    }

    [Fact]
    public void Widgets_follow_pointer_and_return_home()
    {
        var (pawn, feather) = (Thing("pawn"), Thing("feather"));
        var (home, camera) = (pawn.WorldPosition, game.Game.Display.Camera!);
        var ends = new List<Vector2>();
        pawn.Get<Movable>().MoveEnd += ends.Add;
        game.Drag(camera.ToScreen(home + new Vector2(0, 0.5f)), camera.ToScreen(home + new Vector2(3, 2)), 30);
        Assert.InRange(Vector2.Distance(pawn.WorldPosition, home), 2, 3.5f);
        Assert.Equal([home], ends);
        game.Wait(1);
        Assert.Equal(home, pawn.WorldPosition);
        var place = feather.WorldPosition + new Vector2(0.6f, 0.3f);
        game.TapWorld(place);
        game.Wait(1);
        Assert.True(Vector2.Distance(place, feather.WorldPosition) < 0.02f);
        var coin = scene.All<PointerScaler>().First(one => one.GrowsWhenPressed);
        game.Game.Input.Press(game.Game.Input.Find("press")!.Value);
        game.Wait(0.3);
        Assert.Equal(new Vector2(1.5f), coin.GameObject.Scale);
        game.Game.Input.Cancel();
        game.Wait(0.3);
        Assert.Equal(Vector2.One, coin.GameObject.Scale);
        using var inside = game.TakeSnapshot();
        game.Tap("star");
        using var outside = game.TakeSnapshot();
        Assert.True(outside.Difference(inside) > 0);
    }

    private GameObject Thing(string name) => scene.All<Component>().First(one => one.GameObject.Name == name).GameObject;
}
