namespace Pawnhollow.Tests;

/// <summary>Objects that are created, destroyed or moved while others are still being created or destroyed.</summary>
public sealed class BirthAndDeathTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly List<string> said = [];

    public void Dispose() => game.Dispose();

    [Fact]
    public void WhatIsMadeWhileASceneAwakesLivesAtOnceAndStartsWithAllOthers()
    {
        var early = new GameObject("early", Make("early"));
        var maker = Make("maker", onCreated: actor =>
        {
            early.Add(new GameObject("child", Make("child")));
            actor.GameObject.Scene.Add(new GameObject("root", Make("root")));
            said.Add("made");
        });
        Load(early, new GameObject("maker", maker), new GameObject("late", Make("late")));
        Assert.Equal("early+ child+ root+ made maker+ late+ early child maker late root", Said);
    }

    /// <summary>For example, the second copy of a singleton destroys itself as soon as it is created.</summary>
    [Theory]
    [InlineData("sleeps", true)]
    [InlineData("sleeps", false)]
    [InlineData("dies", true)]
    [InlineData("dies", false)]
    public void WhoLeavesInItsCreatedCallIsNeverSwitchedOn(string what, bool withItsScene)
    {
        var leaver = new GameObject("leaver", Make("first", onCreated: actor =>
        {
            if (what == "dies") actor.GameObject.Destroy();
            else actor.GameObject.Active = false;
        }), Make("second"));
        leaver.Add(new GameObject("child", Make("child")));
        if (withItsScene) Load(leaver);
        else game.RunOnMainThread(() => game.Game.Scenes.PersistentScene.Add(leaver));
        game.Step(2);
        Assert.Equal(what == "dies" ? "first+ second+ first- second-" : "first+ second+", Said);
        Assert.Empty(game.Failures);
    }

    [Fact]
    public void ASceneThatCantBeMadeLeavesNothingBehind()
    {
        var load = Assert.Throws<InvalidDataException>(() => game.Load(new Template(_ => { }, services =>
        {
            services.Bind<Last>().With(said);
            services.Get<Last>();
            throw new InvalidDataException("torn");
        })));
        Assert.Equal("torn", load.Message);
        Assert.Equal("services-", Said);
        Assert.Empty(game.Game.Scenes.Loaded);
    }

    [Fact]
    public void NobodyIsSeenBeforeItHasStarted()
    {
        using var screen = new MemoryScreen(game.Game);
        game.Game.Display.Surface = screen;
        game.Game.Display.DrawDebugOverlay += _ => said.Add("drawn");
        var maker = Make("maker", onStep: () => said.Add("step"));
        game.RunOnMainThread(() => game.Game.Scenes.PersistentScene.Add(new GameObject("maker", maker)));
        game.RunOnMainThread(() => _ = maker.Run(async () =>
        {
            await Seconds(0);
            maker.GameObject.Add(new GameObject("made", Make("made")));
            said.Add("filled");
        }));
        game.Step();
        Assert.Equal("maker+ maker step made+ filled made drawn", Said);
    }

    [Fact]
    public void WhoIsAwakeCanBeCalledBeforeItIsCreated()
    {
        var late = Make("late");
        var early = Make("early", onCreated: caller =>
        {
            Assert.True(late.GameObject.IsActiveInTree);
            _ = late.Run(async () =>
            {
                await Frame();
                said.Add("ran");
            });
        });
        Load(new GameObject("early", early), new GameObject("late", late));
        game.Step();
        Assert.Empty(game.Failures);
        Assert.Contains("ran", said);
    }

    [Fact]
    public void NobodyIsCreatedWhileTheSceneIsStillBeingBuilt()
    {
        Load(scene =>
        {
            var (parent, child) = (scene.Add(new GameObject("parent", Make("parent"))), scene.Add(new GameObject("child", Make("child"))));
            child.Active = false;
            child.Active = true;
            child.MoveTo(parent);
            child.MoveTo(null);
            child.MoveTo(parent);
            said.Add("built");
        });
        Assert.Equal("built parent+ child+ parent child", Said);
    }

    [Fact]
    public void ServicesAmongTheObjectsAreCreatedFirst()
    {
        var service = Make("service");
        Load(scene =>
        {
            scene.Add(new GameObject("user", Make("user")));
            scene.Add(new GameObject("service", service));
        }, services => services.Bind(service));
        Assert.Equal("service+ user+ user service", Said);
    }

    [Fact]
    public void WhoeverDiesWithItsSceneStillHasItsServicesAndNobodyIsLeftBehind()
    {
        var (dying, staying) = (new GameObject("dying", Make("dying")), new GameObject("staying"));
        staying.Add(Make("staying", onDestroyed: actor => actor.GameObject.Scene.Add(new GameObject("ghost", Make("ghost")))));
        Load(scene =>
        {
            scene.Add(dying);
            scene.Add(staying);
        }, services => services.Bind<Last>().With(said));
        game.Step();
        said.Clear();
        game.RunOnMainThread(() =>
        {
            dying.Destroy();
            game.Game.Scenes.Unload(game.Game.Scenes.Loaded[0]);
        });
        Assert.Equal("dying- staying- ghost+ ghost- services-", Said);
        game.Step(2);
        Assert.Equal("services-", said[^1]);
    }

    [Fact]
    public void ALastCallMayEndTheSameThingAgain()
    {
        var parent = new GameObject("parent", Make("parent", onDestroyed: actor => actor.Remove()));
        parent.Add(new GameObject("child", Make("child", onDestroyed: _ => parent.DestroyNow())));
        Load(parent);
        said.Clear();
        game.RunOnMainThread(parent.DestroyNow);
        Assert.Equal(["child-", "parent-"], said.Order());
        Assert.Empty(game.Failures);
    }

    [Theory]
    [InlineData("sleep", "end")]
    [InlineData("below a sleeper", "end")]
    [InlineData("below somebody awake", "")]
    [InlineData("to another scene", "")]
    [InlineData("its scene goes", "end")]
    [InlineData("another scene comes beside it", "")]
    [InlineData("another scene takes its place", "end")]
    public void RoutinesShareTheFateOfTheirObject(string what, string expected)
    {
        var (parent, gameObject) = (new GameObject("parent"), new GameObject("thing"));
        var (asleep, awake) = (new GameObject("asleep") { Active = false }, new GameObject("awake"));
        var actor = Make("actor");
        gameObject.Add(actor);
        parent.Add(gameObject);
        Load(parent, asleep, awake);
        var scene = game.Game.Scenes.Loaded[0];
        game.RunOnMainThread(() => _ = actor.Run(async () =>
        {
            try
            {
                while (true) await Frame();
            }
            finally
            {
                said.Add("end");
            }
        }));
        game.Step(2);
        said.Clear();
        if (what.StartsWith("another")) game.Load(new Template(_ => { }, null), new SceneLoadOptions { Additive = what.EndsWith("beside it") });
        game.RunOnMainThread(() =>
        {
            if (what == "sleep") parent.Active = false;
            if (what.StartsWith("below")) gameObject.MoveTo(what.EndsWith("awake") ? awake : asleep);
            if (what == "to another scene") game.Game.Scenes.PersistentScene.Add(gameObject);
            if (what == "its scene goes") game.Game.Scenes.Unload(scene);
        });
        Assert.Equal(expected, string.Join(" ", said.Where(word => word == "end")));
        game.Step(2);
        Assert.Equal(expected, string.Join(" ", said.Where(word => word == "end")));
        Assert.Empty(game.Failures);
    }

    [Fact]
    public void AFailingServiceTakesNothingElseDown()
    {
        var (steps, gone) = (0, 0);
        Action leave = () => gone++;
        Load(scene => scene.Add(new GameObject("user", Make("user", onStep: () => steps++))), services =>
        {
            services.Bind<Broken>().With("torn", leave);
            services.Bind<Tidy>().With(leave);
        });
        game.Step(5);
        Assert.Equal(5, steps);
        game.RunOnMainThread(() => game.Game.Scenes.Unload(game.Game.Scenes.Loaded[0]));
        Assert.Equal(2, gone);
        Assert.Equal(["Start", "Update", "Dispose"], game.Failures.Select(line => line.Split("Broken.")[1].Split(':')[0]));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(-1)]
    [InlineData(double.NaN)]
    public void TimeMovesWithEachFrameWhateverTheClockOutsideSays(double seconds)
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

    private string Said => string.Join(" ", said);

    private Actor Make(string name, Action<Actor>? onCreated = null, Action<Actor>? onDestroyed = null, Action? onStep = null) =>
        new(said, name) { WhenCreated = onCreated, WhenDestroyed = onDestroyed, OnStep = onStep };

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

    private sealed class Actor(List<string> said, string name) : Component
    {
        public Action<Actor>? WhenCreated { get; init; }
        public Action<Actor>? WhenDestroyed { get; init; }
        public Action? OnStep { get; init; }

        protected override void OnCreated()
        {
            WhenCreated?.Invoke(this);
            said.Add(name + "+");
        }

        protected override void OnEnabled()
        {
            if (!IsAlive || !GameObject.IsActiveInTree) said.Add(name + " on too late");
        }

        protected override void OnStarted() => said.Add(name);

        protected override void Update() => OnStep?.Invoke();

        protected override void OnDestroyed()
        {
            said.Add(name + "-");
            WhenDestroyed?.Invoke(this);
        }
    }

    private sealed class Last(List<string> said) : IDisposable
    {
        public void Dispose() => said.Add("services-");
    }

    private sealed class Tidy(Action gone) : IDisposable
    {
        public void Dispose() => gone();
    }

    private sealed class Broken(string what, Action gone) : IStartable, IUpdatable, IDisposable
    {
        public void Start() => throw new InvalidOperationException(what);

        public void Update() => throw new InvalidOperationException(what);

        public void Dispose()
        {
            gone();
            throw new InvalidOperationException(what);
        }
    }
}
