using Pawnhollow.Framework;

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
    public void View_without_animator_activates_and_deactivates_object()
    {
        var said = new List<string>();
        var view = new View { InvisibleOnStart = true };
        view.VisibleChanged += one => said.Add($"changed {one.Visible}");
        view.VisibleAnimated += visible => said.Add($"animated {visible}");
        game.Add(view);
        game.Step();
        Assert.Equal((false, false), (view.Visible, view.GameObject.Active));
        game.RunOnMainThread(() => view.SetVisible(true));
        game.RunOnMainThread(() => view.SetVisible(true));
        Assert.True(view.GameObject.Active);
        game.RunOnMainThread(() => view.AnimateVisible(false));
        Assert.False(view.GameObject.Active);
        game.RunOnMainThread(() => view.SetVisible(false));
        game.RunToEnd(view.Settled);
        Assert.Equal(["animated False", "changed True", "animated False"], said);
    }

    [Fact]
    public void GroupViewAnimator_reverses_half_finished_fade_in_half_time()
    {
        var view = new View();
        var group = game.Add(new Group("Menu").With(view, new GroupViewAnimator { Duration = 1 }));
        game.Step();
        game.RunOnMainThread(() => view.SetVisible(false));
        game.Wait(0.5);
        Assert.Equal(0.5f, group.Opacity, 0.1);
        game.RunOnMainThread(() => view.AnimateVisible(true));
        game.Wait(0.6);
        Assert.Equal(1, group.Opacity);
        game.RunOnMainThread(() => view.SetVisible(false));
        game.RunToEnd(view.Settled);
        Assert.Equal((0, true), (group.Opacity, view.GameObject.Active));
        game.RunOnMainThread(() => view.SetVisible(true));
        game.Wait(0.3);
        game.RunOnMainThread(() => group.GameObject.Active = false);
        Assert.Equal(1, group.Opacity);
    }

    [Fact]
    public void View_changes_at_once_while_its_parent_is_inactive()
    {
        var view = new View();
        var group = new Group("Menu").With(view, new GroupViewAnimator());
        var panel = game.Add(new Group("Panel") { group });
        game.Step();
        game.RunOnMainThread(() => panel.GameObject.Active = false);
        game.RunOnMainThread(() => view.SetVisible(false));
        Assert.Equal(0, group.Opacity);
        game.RunOnMainThread(() => view.AnimateVisible(true));
        Assert.Equal(1, group.Opacity);
    }

    /// <summary>The view must also appear if its object was inactive until then and `InvisibleOnStart` is set.</summary>
    [Fact]
    public void View_with_Animator_shows_and_hides_by_visible_flag()
    {
        var animator = new Animator(new("Away"), new("There", new Clip(0.5f)) { While = "visible" });
        var view = new View { InvisibleOnStart = true, Animator = animator };
        game.Add(new GameObject("Banner", animator, view) { Active = false });
        game.RunOnMainThread(() => view.AnimateVisible(true));
        game.Step(2);
        Assert.Equal((true, "There"), (view.Visible, animator.State));
        var start = game.Game.Clock.Time;
        game.RunOnMainThread(() => view.SetVisible(true));
        game.RunToEnd(view.Settled);
        Assert.Equal(0.5, game.Game.Clock.Time - start, 0.04);
        game.RunOnMainThread(() => view.SetVisible(false));
        game.Step(2);
        Assert.Equal((true, "Away"), (view.GameObject.Active, animator.State));
    }

    [Fact]
    public void Views_that_exclude_each_other_are_never_both_visible()
    {
        var (one, other) = (new View(), new View { InvisibleOnStart = true });
        one.ExcludeViews.Add(other);
        other.ExcludeViews.Add(one);
        game.Add(one);
        game.Add(other);
        game.Step();
        game.RunOnMainThread(() => one.AnimateVisible(true));
        Assert.Equal((true, false), (one.Visible, other.Visible));
        game.RunOnMainThread(() => other.AnimateVisible(true));
        Assert.Equal((false, true), (one.Visible, other.Visible));
        game.RunOnMainThread(() => one.SetVisible(true));
        Assert.Equal((true, false), (one.Visible, other.Visible));
    }
}
