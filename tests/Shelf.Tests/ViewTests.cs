/*
 * Checks how `View` components act on other things in the scene: other views, touch areas, buttons
 * and sheets. A view passes a change on to the components beside it, so the tests take a few steps
 * after a change before they look. Buttons are activated directly, while the drag goes through
 * `Input`.
 */
namespace Pawnhollow.Tests;

public sealed class ViewTests : IDisposable
{
    private readonly TestGame game = new(game => game.Services.Bind<AudioSystem>());

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    [Fact]
    public void ViewCompositor_restores_other_views_when_view_is_hidden()
    {
        // `there` is visible at first and `away` is not, so the test can tell a restored view from
        // one that is simply hidden.
        View there = new(), away = new() { InvisibleOnStart = true }, forced = new() { InvisibleOnStart = true };
        foreach (var one in new[] { there, away, forced }) game.Add(one);
        var view = new View { InvisibleOnStart = true };
        var touches = new TouchArea();
        var cover = new DimLayer();
        game.Add(new Canvas { cover, new Group("Map").With(touches, view, new ViewTouchHandler(), new ViewOverlay(cover), new ViewCompositor
        {
            Includes = [new(there), new(away)],
            Excludes = [new(forced, ViewCompositeMode.ForceState)],
        }) });
        game.Step(3);
        // A view that starts hidden does not show the views that it excludes.
        Assert.Equal((false, false), (touches.Enabled, forced.Visible));
        game.RunOnMainThread(() => view.SetVisible(true));
        game.Step(3);
        // Showing the view again must not make the compositor remember anew. By now `away` is
        // visible, and if that were remembered, it would stay visible after the view is hidden.
        game.RunOnMainThread(() => view.SetVisible(true));
        game.Step(3);
        Assert.Equal((true, true, true, false), (touches.Enabled, there.Visible, away.Visible, forced.Visible));
        // `ViewOverlay` hides the view when the dimmed area around it is clicked.
        game.RunOnMainThread(() => cover.GameObject.Get<TouchArea>().Click());
        game.Step(3);
        // `there` and `away` return to what they were before. With `ForceState`, `forced` becomes
        // the opposite of the view, so it is now visible although it started hidden.
        Assert.Equal((false, true, false, true), (touches.Enabled, there.Visible, away.Visible, forced.Visible));
    }

    /// <summary>The view is being dragged when the button of its `ViewSwitcher` is activated.</summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(false, false)]
    public void ViewSwitcher_with_CancelOnDrag_ignores_button_during_drag(bool cancelOnDrag, bool isThere)
    {
        var (map, bag) = (new View(), new View { InvisibleOnStart = true });
        var (launch, turn) = (new Button(name: "launch"), new Button(name: "turn"));
        game.Add(new GameObject("Camera", new Camera()));
        game.Add(new Canvas
        {
            launch.With(new ViewLauncher(bag)), turn,
            new Group("Bag").With(bag),
            new Group("Map").Sized(200, 200).At(Anchor.Middle).With(map, new TouchArea(), new ViewSwitcher(turn) { CancelOnDrag = cancelOnDrag }),
        });
        game.Step(3);
        game.RunOnMainThread(launch.Activate);
        Assert.True(bag.Visible);
        // The launcher switches back and forth: the second activation closes the bag.
        game.RunOnMainThread(launch.Activate);
        Assert.False(bag.Visible);
        var middle = game.Game.Input.Find("Map")!.Value;
        game.Game.Input.Press(middle);
        game.Step();
        // The pointer is still down, and 50 to the right of the middle is inside the group of 200
        // by 200, so the drag stays on the map.
        game.Game.Input.Move(middle + new System.Numerics.Vector2(50, 0));
        game.Step();
        game.RunOnMainThread(turn.Activate);
        Assert.Equal(isThere, map.Visible);
    }

    [Fact]
    public void CloseAll_closes_all_open_sheets()
    {
        game.Game.Services.Bind<Screens>();
        game.Add(new GameObject("Camera", new Camera()));
        var (screens, answers) = (game.Game.Services.Get<Screens>(), new List<bool>());
        // Both questions are asked without waiting for an answer, so two sheets are open at once.
        // The task is dropped because it ends only after `CloseAll`.
        game.RunOnMainThread(() => _ = All(Ask(), Ask()));
        Assert.Equal(2, screens.Open.Count);
        game.RunOnMainThread(screens.CloseAll);
        game.Wait(1);
        // Closing has to answer both questions with `false`; otherwise their callers would wait
        // for ever.
        Assert.Equal([false, false], answers);
        Assert.Empty(screens.Open);

        async Task Ask() => answers.Add(await screens.Ask(new EmptySheet()));
    }

    private sealed class EmptySheet() : Sheet<bool>("Anything", false);
}
