using System.Numerics;

namespace Pawnhollow.Tests;

public sealed class ActionTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly ActionManager actions;
    private readonly List<string> events = [];

    public ActionTests() => actions = new ActionManager(game.Game.Clock);

    public void Dispose() => game.Dispose();

    [Fact]
    public void ActionSeries_runs_actions_one_after_another()
    {
        var (width, place) = (0f, Vector2.Zero);
        var wait = new ActionWait(0.2);
        var series = new ActionSeries
        {
            new ActionInterpolate(Ease.Linear, 0, 4, 1, value => width = value), RecordingAction("jump"), wait,
            new ActionParallel { new ActionInterpolateVec(Ease.QuadIn, new(0, 0), new(2, 0), 0.5, value => place = value), RecordingAction("land") },
        };
        actions.Add(series);
        Play(0.5);
        Assert.InRange(width, 1.9f, 2.1f);
        Play(0.55);
        Assert.Equal((4, "jump+ jump-"), (width, string.Join(' ', events)));
        Play(0.5);
        Assert.Equal(3, series.CurrentAction);
        Assert.InRange(place.X, 0.5f, 1.5f);
        Play(0.5);
        Assert.Equal((new Vector2(2, 0), "jump+ jump- land+ land-", 0), (place, string.Join(' ', events), actions.Count));
    }

    [Fact]
    public void LegacyInterpolation_knows_old_names_of_curves()
    {
        Assert.Equal(0.75f, LegacyInterpolation.Interpolate("QuadEaseIn", 0.5f, 1, -1, 1));
        Assert.Equal(Ease.BackOutIn, LegacyInterpolation.EaseOf("BackEaseOutIn"));
        Assert.Equal(Ease.Linear, LegacyInterpolation.EaseOf("Linear"));
    }

    /// <summary>Actions that have not started yet still run, and none ends twice.</summary>
    [Fact]
    public void ToTheEnd_sets_final_values_and_ends_each_action_once()
    {
        var (width, height) = (0f, Vector3.Zero);
        actions.Add(new ActionSeries { RecordingAction("first"), new ActionInterpolate(Ease.Linear, 0, 4, 1,
            value => width = value), RecordingAction("last") });
        actions.Add(new ActionParallel { new ActionInterpolateVec3(Ease.Linear, default, Vector3.One, 2, value => height = value) });
        Play(0.5);
        actions.ToTheEnd();
        Assert.Equal((4, Vector3.One, 0), (width, height, actions.Count));
        Play(1);
        Assert.Equal((4, "first+ first- last+ last-"), (width, string.Join(' ', events)));
    }

    [Fact]
    public void ActionManager_finds_reorders_and_removes_actions()
    {
        var (first, second) = (new ActionWait(9), ActionDelegate.Create(() => events.Add("begins"), () => true, () => events.Add("ends")));
        var group = new ActionParallel { new ActionSeries { new ActionWait(3) } };
        actions.Add(first);
        actions.Add(second);
        actions.Add(group);
        Assert.Equal([first], actions.GetActionsOfType(typeof(ActionWait)));
        Assert.Equal([first, group.GetActionsOfType(typeof(ActionWait)).Single()], actions.GetActionsOfTypeRecursive(typeof(ActionWait)));
        actions.PutOnTop(first);
        Assert.Equal([second, group, first], actions.GetActions<ActionBase>());
        actions.Remove(first);
        Assert.Equal(3, actions.Count);
        Play(0.1);
        Assert.Equal([second, group], actions.GetActions<ActionBase>());
        second.ToTheEnd();
        // No new frame has begun, but the ended action must stop in this update.
        actions.Update();
        actions.Clear();
        Assert.Equal((0, "begins ends"), (actions.Count, string.Join(' ', events)));
    }

    [Fact]
    public void ActionSeries_repeats_until_looping_is_switched_off()
    {
        var series = new ActionSeries { RecordingAction("a"), RecordingAction("b"), RecordingAction("c") };
        series.IsLooping = true;
        actions.Add(series);
        game.Step();
        for (var frame = 0; frame < 100 && events.Count < 8; frame++) PlayFrame();
        Assert.Equal("a+ a- b+ b- c+ c- a+ a-", string.Join(' ', events.Take(8)));
        series.IsLooping = false;
        series.RemoveLast();
        Play(0.2);
        Assert.Equal(("b-", 0), (events[^1], actions.Count));
        actions.Add(series);
        Play(0.2);
        Assert.Equal("c-", events[^1]);
    }

    [Fact]
    public void Running_action_can_end_all_actions()
    {
        var again = RecordingAction("again");
        actions.Add(ActionDelegate.Create(null, () =>
        {
            actions.ToTheEnd();
            return true;
        }));
        actions.Add(again);
        PlayFrame();
        Assert.Equal(("again+ again-", 0), (string.Join(' ', events), actions.Count));
        actions.Add(new ActionWait(1));
        PlayFrame();
        Assert.Equal(1, actions.Count);
    }

    [Fact]
    public void ActionInterpolate_continues_where_it_was_paused()
    {
        var width = new ActionInterpolate(Ease.Linear, 0, 1, 1);
        actions.Add(width);
        Play(0.5);
        width.Pause(true);
        game.Wait(3);
        width.Pause(false);
        Play(0.25);
        Assert.InRange(width.Value, 0.7f, 0.8f);
        width.SetProgression(0.1);
        PlayFrame();
        Assert.InRange(width.Value, 0.1f, 0.15f);
    }

    private ActionDelegate RecordingAction(string name) => ActionDelegate.Create(() => events.Add($"{name}+"), null, () => events.Add($"{name}-"));

    private void Play(double seconds)
    {
        var end = game.Game.Clock.Time + seconds;
        while (game.Game.Clock.Time < end) PlayFrame();
    }

    private void PlayFrame()
    {
        game.Step();
        actions.Update();
    }
}
