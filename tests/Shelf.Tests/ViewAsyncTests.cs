/*
 * Checks views that fade in and out through a `GroupAnimator`, alone, linked to other views, on a
 * button, and as pages of a book. The helper `View` puts each view on a canvas with fades of one
 * second, and `Opacities` reads what is really on the screen, which can differ from `Visible`. A
 * view needs a step after it is added before its start state shows. Waits longer than a second let
 * a fade finish.
 */
namespace Pawnhollow.Tests;

public sealed class ViewAsyncTests : IDisposable
{
    private readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void ViewAsync_shows_included_and_hides_excluded_views()
    {
        var (included, excluded) = (View("included", false), View("excluded", true));
        var view = View("view", false);
        view.IncludedViews.Add(included);
        view.ExcludedViews.Add(excluded);
        game.Step();
        // The views are linked, but the start state of `view` must not spread: `included` stays
        // hidden and `excluded` stays visible.
        Assert.Equal([0, 0, 1], Opacities(view, included, excluded));
        var changes = 0;
        view.VisibleChanged += _ => changes++;
        Task first = null!;
        game.RunOnMainThread(() => first = view.AnimateVisible(true));
        game.Wait(0.3);
        // The fade takes a second, so after 0.3 seconds the opacity is about 0.3.
        Assert.InRange(Opacities(view)[0], 0.2f, 0.4f);
        // A new animation replaces the running one, and code that awaits the first one continues.
        game.RunToEnd(() => view.AnimateVisible(true));
        Assert.True(first.IsCompletedSuccessfully);
        Assert.Equal([1, 1, 0], Opacities(view, included, excluded));
        // The two views now include each other. Showing or hiding either one has to come to an end
        // instead of going round for ever.
        included.IncludedViews.Add(view);
        game.RunOnMainThread(() => view.SetVisible(false));
        // Hiding also hides the included view, but it does not bring the excluded one back.
        Assert.Equal([0, 0, 0], Opacities(view, included, excluded));
        // One event for each of the three calls on `view` so far: two `AnimateVisible(true)` and
        // one `SetVisible(false)`. The second call counts although the view was already being
        // shown.
        Assert.Equal(3, changes);
        game.RunToEnd(() => view.AnimateVisible(true));
        Assert.Equal([1, 1, 0], Opacities(view, included, excluded));
        game.ExpectNoFailures();
    }

    [Fact]
    public void ViewAsync_hidden_during_show_animation_stays_hidden()
    {
        var view = View("view", false);
        game.Step();
        game.RunOnMainThread(() => _ = view.AnimateVisible(true));
        game.Step(3);
        game.RunOnMainThread(() => view.SetVisible(false));
        // Twice as long as the fade, so a show animation that was still running would have made
        // the view visible again.
        game.Wait(2);
        Assert.Equal([0], Opacities(view));
    }

    [Fact]
    public void ButtonViewAsync_keeps_opacity_until_first_animation()
    {
        var (button, clicks) = (new Button(name: "play"), 0);
        var view = new ButtonViewAsync(button);
        view.Clicked += () => clicks++;
        game.Add(new Canvas { button.With(view, new GroupAnimator { { "visible", new(1) }, { "invisible", new(0) } }) });
        game.Step();
        // The view counts as hidden, but the button is not touched until the first animation, and
        // its click still arrives.
        Assert.Equal((false, 1), (view.Visible, button.Opacity));
        game.RunOnMainThread(button.Activate);
        game.RunToEnd(() => view.AnimateVisible(false));
        Assert.Equal((1, 0), (clicks, button.Opacity));
    }

    [Fact]
    public void BookViewAsync_turns_one_page_for_double_tap()
    {
        var (next, previous, end) = (new Button(name: "next"), new Button(name: "previous"), new Button(name: "end"));
        var book = new BookViewAsync();
        var navigation = new NavigationBookViewAsync(book, next, previous, end);
        var turns = new List<(int, int)>();
        navigation.PageChanged += turns.Add;
        game.Add(new Canvas { next, previous, end, new Group("Book").With(book, navigation) });
        game.RunOnMainThread(() => book.Pages = [View("0", false), View("1", false), View("2", false)]);
        game.Step();
        game.RunToEnd(() => book.SetIndex(0));
        // The first page has no way back, and `end` is for the last page only.
        Assert.Equal("next", Buttons());
        // Pages have to turn even while the clock of the game is paused.
        game.Game.Clock.Pause();
        // The second tap comes while the page is turning and must be ignored. Otherwise page 2
        // would be visible, and `turns` would have one entry more.
        game.RunOnMainThread(() => { next.Activate(); next.Activate(); });
        // Enough for one page to fade out and the next to fade in, a second each, even one after
        // the other.
        game.Wait(2.1);
        Assert.Equal([0, 1, 0], Opacities([.. book.Pages]));
        Assert.Equal("next previous", Buttons());
        game.RunOnMainThread(next.Activate);
        game.Wait(2.1);
        Assert.Equal("previous end", Buttons());
        game.RunOnMainThread(end.Activate);
        // Leaving the book from the last page is reported as a turn to -1.
        Assert.Equal([(0, 1), (1, 2), (2, -1)], turns);
        // The book now has fewer pages than its current index.
        game.RunOnMainThread(() => book.Pages = [book.Pages[0]]);
        game.RunToEnd(() => book.SetIndex(0));
        // A single page is first and last at once, so neither `next` nor `previous` is active.
        Assert.Equal("end", Buttons());

        // If the page changes again during the animation, only the last page is shown.
        game.RunOnMainThread(() => book.Pages = [View("0", true), View("1", false), View("2", false)]);
        game.RunOnMainThread(() => _ = book.SetIndex(1));
        game.Wait(0.5);
        game.RunToEnd(() => book.SetIndex(2));
        game.Wait(2.1);
        Assert.Equal([0, 0, 1], Opacities([.. book.Pages]));

        // Names the active buttons in the fixed order next, previous, end, so one string compares
        // the state of all three.
        string Buttons() =>
            string.Join(' ', new[] { next, previous, end }.Where(button => button.GameObject.Active).Select(button => button.GameObject.Name));
    }

    private static float[] Opacities(params ViewAsync[] views) => [.. views.Select(view => view.GameObject.Get<Element>().Opacity)];

    /// <summary>Creates a view that fades in and out within a second.</summary>
    private ViewAsync View(string name, bool visible)
    {
        var view = new ViewAsync { Visible = visible };
        game.Add(new Canvas(name)
            .With(view, new GroupAnimator { { "visible", new(1) { Duration = 1 } }, { "invisible", new(0) { Duration = 1 } } }));
        return view;
    }
}
