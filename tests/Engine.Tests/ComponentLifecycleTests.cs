namespace Pawnhollow.Tests;

/// <summary>
/// The order of component callbacks, also when objects are created, destroyed or moved while others are still being created or destroyed.
/// </summary>
public sealed class ComponentLifecycleTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly List<string> calls = [];

    public void Dispose() => game.Dispose();

    [Fact]
    public void Scene_load_creates_then_enables_then_starts_components()
    {
        Load(new GameObject("a", new CallRecorder(calls, "a")) { new GameObject("b", new CallRecorder(calls, "b")) },
            new GameObject("c", new CallRecorder(calls, "c")));
        Assert.Equal("a.created b.created c.created a.on b.on c.on a.started b.started c.started", Calls);
        calls.Clear();
        game.Step();
        Assert.Equal("a.step b.step c.step", Calls);
    }

    [Fact]
    public void Inactive_object_is_created_on_first_activation()
    {
        var sleeper = new GameObject("s", new CallRecorder(calls, "s")) { Active = false };
        Load(sleeper);
        Assert.Equal("", Calls);
        game.Game.InMainThread(() => sleeper.Active = true);
        Assert.Equal("s.created s.on", Calls);
        game.Game.InMainThread(() => sleeper.Active = false);
        game.Game.InMainThread(() => sleeper.Active = true);
        Assert.Equal("s.created s.on s.off s.on", Calls);
    }

    [Fact]
    public void Destroy_removes_object_at_once_and_calls_OnDestroyed_later()
    {
        var (parent, child) = (new GameObject("p", new CallRecorder(calls, "p")), new GameObject("c", new CallRecorder(calls, "c")));
        parent.Add(child);
        Load(parent);
        game.Step();
        calls.Clear();
        game.Game.InMainThread(child.Destroy);
        Assert.Null(child.IfAlive());
        Assert.Empty(parent.Children);
        Assert.Null(parent.Find<CallRecorder>()!.GameObject.Descendant("c"));
        Assert.Throws<ObjectDestroyedException>(() => child.Position = new(1, 1));
        Assert.Equal("", Calls);
        game.Step();
        Assert.Equal("p.step c.off c.destroyed", Calls);
    }

    [Fact]
    public void Scene_unload_disables_and_destroys_components()
    {
        Load(new GameObject("a", new CallRecorder(calls, "a")));
        calls.Clear();
        game.Game.InMainThread(() => game.Game.Scenes.Unload(game.Game.Scenes.Loaded[0]));
        Assert.Equal("a.off a.destroyed", Calls);
    }

    [Theory]
    [InlineData("created", "b.created b.on b.started b.step")]
    [InlineData("started", "a.created b.created a.on b.on a.off b.started b.step")]
    [InlineData("step", "a.created b.created a.on b.on a.started b.started b.step")]
    public void Component_failure_does_not_affect_other_components(string call, string others)
    {
        Load(new GameObject("a", new CallRecorder(calls, "a") { FailsIn = call }), new GameObject("b", new CallRecorder(calls, "b")));
        game.Step();
        Assert.Equal(others, Calls);
        var failure = Assert.Single(game.Failures);
        Assert.Contains("Test/a:CallRecorder", failure);
        game.Step(5);
        Assert.Single(game.Failures);
    }

    [Fact]
    public void Missing_child_component_is_logged_with_member_and_path()
    {
        Load(new GameObject("a", new MissingChild()));
        var failure = Assert.Single(game.Failures);
        Assert.Contains("friend", failure);
        Assert.Contains("Test/a", failure);
    }

    [Fact]
    public void MoveTo_keeps_world_position()
    {
        var (first, second, rider) = (new GameObject("1") { Position = new(3, 0), Rotation = 90 },
            new GameObject("2") { Position = new(0, 5), Scale = new(-2, 2) }, new GameObject("r"));
        first.Add(rider);
        rider.Position = new(2, 0);
        Load(first, second);
        game.Game.InMainThread(() => rider.MoveTo(second));
        Assert.Equal(3, rider.WorldPosition.X, 0.001);
        Assert.Equal(2, rider.WorldPosition.Y, 0.001);
        Assert.Equal(3, rider.ToWorld(new(1, 0)).Y, 0.001);
    }

    [Fact]
    public void Object_added_during_scene_load_is_created_at_once()
    {
        var early = new GameObject("early", Make("early"));
        var maker = Make("maker", onCreated: actor =>
        {
            early.Add(new GameObject("child", Make("child")));
            actor.GameObject.Scene.Add(new GameObject("root", Make("root")));
            calls.Add("made");
        });
        Load(early, new GameObject("maker", maker), new GameObject("late", Make("late")));
        Assert.Equal("early+ child+ root+ made maker+ late+ early child maker late root", Calls);
    }

    /// <summary>For example, the second copy of a singleton destroys itself as soon as it is created.</summary>
    [Theory]
    [InlineData("deactivated", true)]
    [InlineData("deactivated", false)]
    [InlineData("destroyed", true)]
    [InlineData("destroyed", false)]
    public void Object_removed_or_deactivated_in_OnCreated_never_starts(string what, bool withItsScene)
    {
        var leaver = new GameObject("leaver", Make("first", onCreated: actor =>
        {
            if (what == "destroyed") actor.GameObject.Destroy();
            else actor.GameObject.Active = false;
        }), Make("second"));
        leaver.Add(new GameObject("child", Make("child")));
        if (withItsScene) Load(leaver);
        else game.RunOnMainThread(() => game.Game.Scenes.PersistentScene.Add(leaver));
        game.Step(2);
        Assert.Equal(what == "destroyed" ? "first+ second+ first- second-" : "first+ second+", Calls);
        Assert.Empty(game.Failures);
    }

    [Fact]
    public void Failed_scene_load_disposes_its_services()
    {
        var load = Assert.Throws<InvalidDataException>(() => game.Load(new Template(_ => { }, services =>
        {
            services.Bind<DisposalRecorder>().With(calls);
            services.Get<DisposalRecorder>();
            throw new InvalidDataException("torn");
        })));
        Assert.Equal("torn", load.Message);
        Assert.Equal("services-", Calls);
        Assert.Empty(game.Game.Scenes.Loaded);
    }

    [Fact]
    public void Component_added_by_routine_starts_before_it_is_drawn()
    {
        using var screen = new MemoryScreen(game.Game);
        game.Game.Display.Surface = screen;
        game.Game.Display.DrawDebugOverlay += _ => calls.Add("drawn");
        var maker = Make("maker", onStep: () => calls.Add("step"));
        game.RunOnMainThread(() => game.Game.Scenes.PersistentScene.Add(new GameObject("maker", maker)));
        game.RunOnMainThread(() => _ = maker.Run(async () =>
        {
            await Seconds(0);
            maker.GameObject.Add(new GameObject("made", Make("made")));
            calls.Add("filled");
        }));
        game.Step();
        Assert.Equal("maker+ maker step made+ filled made drawn", Calls);
    }

    [Fact]
    public void Component_can_run_routine_before_it_is_created()
    {
        var late = Make("late");
        var early = Make("early", onCreated: caller =>
        {
            Assert.True(late.GameObject.IsActiveInTree);
            _ = late.Run(async () =>
            {
                await Frame();
                calls.Add("ran");
            });
        });
        Load(new GameObject("early", early), new GameObject("late", late));
        game.Step();
        Assert.Empty(game.Failures);
        Assert.Contains("ran", calls);
    }

    [Fact]
    public void Components_are_created_after_scene_is_built()
    {
        Load(scene =>
        {
            var (parent, child) = (scene.Add(new GameObject("parent", Make("parent"))), scene.Add(new GameObject("child", Make("child"))));
            child.Active = false;
            child.Active = true;
            child.MoveTo(parent);
            child.MoveTo(null);
            child.MoveTo(parent);
            calls.Add("built");
        });
        Assert.Equal("built parent+ child+ parent child", Calls);
    }

    [Fact]
    public void Component_bound_as_service_is_created_first()
    {
        var service = Make("service");
        Load(scene =>
        {
            scene.Add(new GameObject("user", Make("user")));
            scene.Add(new GameObject("service", service));
        }, services => services.Bind(service));
        Assert.Equal("service+ user+ user service", Calls);
    }

    [Fact]
    public void Scene_unload_disposes_services_after_all_objects()
    {
        var (dying, staying) = (new GameObject("dying", Make("dying")), new GameObject("staying"));
        staying.Add(Make("staying", onDestroyed: actor => actor.GameObject.Scene.Add(new GameObject("ghost", Make("ghost")))));
        Load(scene =>
        {
            scene.Add(dying);
            scene.Add(staying);
        }, services => services.Bind<DisposalRecorder>().With(calls));
        game.Step();
        calls.Clear();
        game.RunOnMainThread(() =>
        {
            dying.Destroy();
            game.Game.Scenes.Unload(game.Game.Scenes.Loaded[0]);
        });
        Assert.Equal("dying- staying- ghost+ ghost- services-", Calls);
        game.Step(2);
        Assert.Equal("services-", calls[^1]);
    }

    [Fact]
    public void OnDestroyed_may_destroy_same_object_again()
    {
        var parent = new GameObject("parent", Make("parent", onDestroyed: actor => actor.Remove()));
        parent.Add(new GameObject("child", Make("child", onDestroyed: _ => parent.DestroyNow())));
        Load(parent);
        calls.Clear();
        game.RunOnMainThread(parent.DestroyNow);
        Assert.Equal(["child-", "parent-"], calls.Order());
        Assert.Empty(game.Failures);
    }

    [Theory]
    [InlineData("parent deactivated", "end")]
    [InlineData("moved below inactive object", "end")]
    [InlineData("moved below active object", "")]
    [InlineData("moved to another scene", "")]
    [InlineData("scene unloaded", "end")]
    [InlineData("another scene added", "")]
    [InlineData("scene replaced by another", "end")]
    public void Routine_runs_only_as_long_as_its_object_is_active(string what, string expected)
    {
        var (parent, gameObject) = (new GameObject("parent"), new GameObject("thing"));
        var (inactive, active) = (new GameObject("inactive") { Active = false }, new GameObject("active"));
        var actor = Make("actor");
        gameObject.Add(actor);
        parent.Add(gameObject);
        Load(parent, inactive, active);
        var scene = game.Game.Scenes.Loaded[0];
        game.RunOnMainThread(() => _ = actor.Run(async () =>
        {
            try
            {
                while (true) await Frame();
            }
            finally
            {
                calls.Add("end");
            }
        }));
        game.Step(2);
        calls.Clear();
        if (what is "another scene added" or "scene replaced by another")
            game.Load(new Template(_ => { }, null), new SceneLoadOptions { Additive = what == "another scene added" });
        game.RunOnMainThread(() =>
        {
            if (what == "parent deactivated") parent.Active = false;
            if (what == "moved below inactive object") gameObject.MoveTo(inactive);
            if (what == "moved below active object") gameObject.MoveTo(active);
            if (what == "moved to another scene") game.Game.Scenes.PersistentScene.Add(gameObject);
            if (what == "scene unloaded") game.Game.Scenes.Unload(scene);
        });
        Assert.Equal(expected, string.Join(" ", calls.Where(word => word == "end")));
        game.Step(2);
        Assert.Equal(expected, string.Join(" ", calls.Where(word => word == "end")));
        Assert.Empty(game.Failures);
    }

    [Fact]
    public void Service_failure_does_not_affect_other_services()
    {
        var (steps, gone) = (0, 0);
        Action leave = () => gone++;
        Load(scene => scene.Add(new GameObject("user", Make("user", onStep: () => steps++))), services =>
        {
            services.Bind<FailingService>().With("torn", leave);
            services.Bind<WorkingService>().With(leave);
        });
        game.Step(5);
        Assert.Equal(5, steps);
        game.RunOnMainThread(() => game.Game.Scenes.Unload(game.Game.Scenes.Loaded[0]));
        Assert.Equal(2, gone);
        Assert.Equal(["Start failed", "Update failed", "Dispose failed"], game.Failures.Select(line => line.Split("FailingService.")[1].Split(':')[0]));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(-1)]
    [InlineData(double.NaN)]
    public void Clock_advances_each_frame_even_if_step_time_is_invalid(double seconds)
    {
        game.Step(1, seconds);
        var first = game.Game.Clock.Time;
        game.Step(1, seconds);
        Assert.True(first > 0 && game.Game.Clock.Time > first);
        game.RunOnMainThread(() => game.Game.Clock.Pause());
        var paused = game.Game.Clock.Time;
        game.Step();
        Assert.Equal(paused, game.Game.Clock.Time);
    }

    private string Calls => string.Join(" ", calls);

    private Actor Make(string name, Action<Actor>? onCreated = null, Action<Actor>? onDestroyed = null, Action? onStep = null) =>
        new(calls, name) { WhenCreated = onCreated, WhenDestroyed = onDestroyed, OnStep = onStep };

    private void Load(params GameObject[] things) => Load(scene =>
    {
        foreach (var gameObject in things) scene.Add(gameObject);
    });

    /// <summary>Steps the game only until the scene is loaded, so that tests can check its first frame.</summary>
    private void Load(Action<Scene> build, Action<Container>? install = null)
    {
        game.RunOnMainThread(() => _ = game.Game.Scenes.Load("Test", new Template(build, install)));
        while (game.Game.Scenes.Find("Test") is null) game.Step();
    }

    private sealed class Template(Action<Scene> build, Action<Container>? install) : SceneTemplate
    {
        public override void Install(Container services) => install?.Invoke(services);

        public override void Build(Scene scene) => build(scene);
    }

    /// <summary>Logs its creation (`+`), start and destruction (`-`), and runs the given actions.</summary>
    private sealed class Actor(List<string> calls, string name) : Component
    {
        public Action<Actor>? WhenCreated { get; init; }
        public Action<Actor>? WhenDestroyed { get; init; }
        public Action? OnStep { get; init; }

        protected override void OnCreated()
        {
            WhenCreated?.Invoke(this);
            calls.Add(name + "+");
        }

        protected override void OnEnabled()
        {
            if (!IsAlive || !GameObject.IsActiveInTree) calls.Add(name + " on too late");
        }

        protected override void OnStarted() => calls.Add(name);

        protected override void Update() => OnStep?.Invoke();

        protected override void OnDestroyed()
        {
            calls.Add(name + "-");
            WhenDestroyed?.Invoke(this);
        }
    }

    /// <summary>A service of the scene. Logs when the services are disposed.</summary>
    private sealed class DisposalRecorder(List<string> calls) : IDisposable
    {
        public void Dispose() => calls.Add("services-");
    }

    private sealed class WorkingService(Action gone) : IDisposable
    {
        public void Dispose() => gone();
    }

    private sealed class FailingService(string what, Action gone) : IStartable, IUpdatable, IDisposable
    {
        public void Start() => throw new InvalidOperationException(what);

        public void Update() => throw new InvalidOperationException(what);

        public void Dispose()
        {
            gone();
            throw new InvalidOperationException(what);
        }
    }

    private sealed class MissingChild : Component
    {
        [Child] private readonly CallRecorder friend = null!;

        protected override void OnCreated() => friend.Enabled = false;
    }

    private sealed class CallRecorder(List<string> calls, string name) : Component
    {
        public string FailsIn { get; init; } = "";

        protected override void OnCreated() => Say("created");
        protected override void OnEnabled() => Say("on");
        protected override void OnStarted() => Say("started");
        protected override void Update() => Say("step");
        protected override void OnDisabled() => Say("off");
        protected override void OnDestroyed() => Say("destroyed");

        private void Say(string call)
        {
            if (call == FailsIn) throw new InvalidOperationException("oh");
            calls.Add($"{name}.{call}");
        }
    }
}
