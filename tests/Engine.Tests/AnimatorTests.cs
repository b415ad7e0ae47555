namespace Pawnhollow.Tests;

public sealed class AnimatorTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly List<string> calls = [];

    public void Dispose() => game.Dispose();

    [Fact]
    public void Animator_changes_state_by_trigger_and_flag()
    {
        var animator = Add(
            new("Idle", "idle"),
            new("Walk", "lean") { On = "Move", Then = "Idle" },
            new("Check", "idle") { While = "Check" },
            new("Sad", "idle") { While = "Sad" });
        Assert.Equal("Idle", animator.State);
        animator.Set("Sad", true);
        Assert.Equal("Sad", After(0));
        animator.Set("Check", true);
        Assert.Equal("Check", After(0));
        // A flag does not interrupt a walk. It takes effect when the walk ends.
        animator.Trigger("Move");
        Assert.Equal("Walk", After(0));
        animator.Set("Check", false);
        Assert.Equal("Walk", After(0.85));
        Assert.Equal("Sad", After(0.15));
        animator.Set("Sad", false);
        Assert.Equal("Idle", After(0));
        animator.Trigger("Move");
        animator.Reset("Move");
        Assert.Equal("Idle", After(0));
        game.ExpectNoFailures();

        string After(double seconds)
        {
            game.Step(1, 0);
            for (; seconds > 0; seconds -= 0.1) game.Step(1, 0.1);
            return animator.State;
        }
    }

    [Fact]
    public void Trigger_set_on_inactive_object_applies_on_activation()
    {
        var animator = new Animator(new("Closed"), new("Open", "lean") { On = "Open" }, new("Lit", "idle") { While = "Lit" });
        var gameObject = new GameObject("Door", new Puppet("tests/doll"), animator) { Active = false };
        game.Add(gameObject);
        animator.Trigger("Open");
        game.Step(3);
        Assert.Equal("Closed", animator.State);
        game.RunOnMainThread(() => gameObject.Active = true);
        game.Step(80);
        Assert.Equal("Open", animator.State);
        game.RunOnMainThread(() => gameObject.Active = false);
        game.RunOnMainThread(() => gameObject.Active = true);
        game.Step();
        Assert.Equal("Open", animator.State);
        Assert.Equal(20, animator.GameObject.Find<Puppet>()!.GetPinPosition("all").X * 80, 0.01);
    }

    [Fact]
    public void Puppet_keeps_last_pose_only_if_state_has_no_clip()
    {
        foreach (var (states, end) in new[] { (new AnimatorState[] { new("Idle", "idle") }, 0), ([new("Rest")], 20) })
        {
            var animator = Add(states);
            game.RunToEnd(() => animator.Play("lean"));
            game.Step(30);
            Assert.Equal(end, animator.GameObject.Find<Puppet>()!.GetPinPosition("all").X * 80, 0.01);
        }
    }

    [Theory]
    [InlineData("clip ends", true)]
    [InlineData("other clip starts", false)]
    [InlineData("object is deactivated", false)]
    [InlineData("object is destroyed", false)]
    public void Play_completes_in_frame_in_which_clip_ends_or_is_stopped(string how, bool whole)
    {
        var animator = Add();
        game.RunOnMainThread(() => _ = Wait());
        for (var i = 0; i < 10; i++) game.Step(1, 0.099);
        Assert.Empty(calls);
        if (how == "other clip starts") game.RunOnMainThread(() => _ = animator.Play("nod"));
        if (how == "object is deactivated") game.RunOnMainThread(() => animator.GameObject.Active = false);
        if (how == "object is destroyed") game.RunOnMainThread(animator.GameObject.Destroy);
        game.Step(1, 0.1);
        Assert.Equal([$"{whole} {game.Game.Clock.Frame}"], calls);

        async Task Wait() => calls.Add($"{await animator.Play("lean")} {game.Game.Clock.Frame}");
    }

    /// <summary>"rock" is a loop. The first state is not the current one, like that of a mole that has come out of its hole.</summary>
    [Fact]
    public void PlayOnce_ends_a_loop_and_returns_to_current_state()
    {
        var animator = Add(new("Hidden"), new("Idle", "idle"));
        game.RunOnMainThread(() => animator.JumpTo("Idle"));
        game.RunToEnd(() => animator.PlayOnce("rock"));
        game.Step(2);
        Assert.Equal("Idle", animator.State);
    }

    /// <summary>So a creature that laughs at a touch turns serious as soon as it threatens a piece.</summary>
    [Fact]
    public void PlayOnce_yields_to_flag_that_is_set_meanwhile()
    {
        var animator = Add(new("Idle", "idle"), new("Angry", "idle") { While = "Angry" });
        game.RunOnMainThread(() => _ = animator.PlayOnce("lean"));
        game.Step(2);
        Assert.Equal("lean", animator.State);
        animator.Set("Angry", true);
        game.Step();
        Assert.Equal("Angry", animator.State);
        // A flag that is cleared does not interrupt the clip, but counts at its end.
        game.RunOnMainThread(() => _ = animator.PlayOnce("lean"));
        animator.Set("Angry", false);
        game.Step(2);
        Assert.Equal("lean", animator.State);
        game.Wait(1.1);
        Assert.Equal("Idle", animator.State);
    }

    [Fact]
    public void Clip_events_skipped_by_long_frame_run_in_order()
    {
        var animator = Add(new("Idle"), new("Rock", "rock") { On = "Go" });
        animator.GameObject.Add(new GameObject("Bell", new Bell(calls)));
        animator.Trigger("Go");
        game.Step(1, 0);
        game.Step(1, 0.25);
        Assert.Equal(["ring"], calls);
        for (var i = 0; i < 5; i++) game.Step(1, 0.25);
        // The second half of the clip loops: "Ring" at 0.25 s, "Say tock" at 0.75 s and again at 1.25 s.
        Assert.Equal(["ring", "tock", "tock"], calls);
        animator.Speed = 10;
        calls.Clear();
        game.Step(1, 0.2);
        Assert.Equal(["tock", "tock", "tock", "tock"], calls);
        game.ExpectNoFailures();
    }

    [Fact]
    public void Clip_sounds_are_passed_to_bound_IClipSoundPlayer()
    {
        game.RunToEnd(() => Add().Play("slam"));
        game.Game.Services.Bind<IClipSoundPlayer>().From(new SoundRecorder(calls));
        game.RunToEnd(() => Add().Play("slam"));
        Assert.Equal(["creak 0.5 Doll", "thud 1 Doll"], calls);
        game.ExpectNoFailures();
    }

    [Fact]
    public void Clip_event_can_destroy_its_own_object()
    {
        var animator = Add(new AnimatorState("Idle"), new AnimatorState("Rock", "rock") { On = "Go" });
        var bell = new Bell(calls) { Rung = animator.GameObject.DestroyNow };
        animator.GameObject.Add(bell);
        animator.Trigger("Go");
        game.Step(4, 0.25);
        Assert.Equal(["ring"], calls);
        game.ExpectNoFailures();
    }

    [Fact]
    public void Clip_moves_object_vertically_from_current_position()
    {
        var animator = new Animator(new("Down"), new("Up", new Clip(1) { Y = [(1, 8, Ease.Linear)] }) { On = "Go" });
        var lift = game.Add(new GameObject("Lift", animator) { Position = new(3, 4) });
        animator.Trigger("Go");
        game.Step(1, 0);
        game.Step(2, 0.25);
        Assert.Equal(new(3, 6), lift.Position);
        game.RunOnMainThread(() => animator.JumpTo("Up"));
        Assert.Equal(new(3, 8), lift.Position);
    }

    [Fact]
    public void Additive_clip_adds_up_and_interrupted_clip_blends_over()
    {
        var animator = Add();
        var puppet = animator.GameObject.Find<Puppet>()!;
        game.RunOnMainThread(() => _ = animator.Play("lean"));
        game.Step(1, 0);
        game.RunOnMainThread(() => _ = animator.PlayAdditive("nod"));
        game.Step(2, 0.25);
        Assert.Equal(10 + 2, X(), 0.01);
        game.RunOnMainThread(() => _ = animator.Play("idle"));
        game.Step(1, 0);
        Assert.Equal(10 + 2, X(), 0.01);
        game.Step(1, 0.125);
        Assert.Equal(5 + 2.5, X(), 0.01);
        game.Step(3, 0.25);
        Assert.Equal(0, X(), 0.01);

        double X() => puppet.GetPinPosition("all").X * 80;
    }

    [Fact]
    public void Animator_with_circular_states_does_not_hang()
    {
        var animator = Add(new("Tick") { Then = "Tock" }, new("Tock") { Then = "Tick" });
        game.Step(3);
        Assert.Contains(animator.State, new[] { "Tick", "Tock" });
    }

    [Fact]
    public void Missing_or_damaged_clip_is_logged_with_its_name()
    {
        var animator = Add();
        game.RunToEnd(() => animator.Play("broken"));
        game.RunToEnd(() => animator.Play("dance"));
        Assert.Contains(game.Failures,
            line => line.Contains("\"broken\"") && line.Contains("tests/clips.json") && line.Contains("Sideways"));
        Assert.Contains(game.Failures, line => line.Contains("\"dance\"") && line.Contains("Home/Doll") && line.Contains("tests/doll"));
    }

    private Animator Add(params AnimatorState[] states)
    {
        var animator = new Animator(states);
        game.Add(new GameObject("Doll", new Puppet("tests/doll"), animator));
        game.Step(1, 0);
        return animator;
    }

    private sealed class SoundRecorder(List<string> calls) : IClipSoundPlayer
    {
        public void Play(ClipSoundEvent sound, GameObject source) => calls.Add(FormattableString.Invariant($"{sound.Name} {sound.Volume} {source.Name}"));
    }

    private sealed class Bell(List<string> calls) : Component
    {
        public Action? Rung { get; init; }

        public void Ring()
        {
            calls.Add("ring");
            Rung?.Invoke();
        }

        public async Task Say(string word)
        {
            await Task.CompletedTask;
            calls.Add(word);
        }
    }
}
