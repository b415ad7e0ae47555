/*
 * Checks when components hear that they are created, switched on, started, stepped, switched off
 * and destroyed. Each Witness appends its name and the event to the shared list calls, and the
 * property Calls joins them into one line to compare. Load builds a scene from the given objects
 * and steps the game until that scene is found. Tests then clear the list, step or change objects,
 * and look at what was added.
 */
namespace Pawnhollow.Tests;

public sealed class LifeTests : IDisposable
{
    private static readonly List<string> Nothing = [];
    private readonly TestGame game = new();
    private readonly List<string> calls = [];

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Each stage is finished for the whole scene before the next begins, so a component that
    /// starts can count on the others being created. Within a stage a parent comes before its
    /// child, and b, the child of a, before c.
    /// </summary>
    [Fact]
    public void ASceneCreatesAllThenSwitchesAllOnThenStartsAll()
    {
        Load(new GameObject("a", new Witness(calls, "a")) { new GameObject("b", new Witness(calls, "b")) }, new GameObject("c", new Witness(calls, "c")));
        Assert.Equal("a.created b.created c.created a.on b.on c.on a.started b.started c.started", Calls);
        calls.Clear();
        game.Step();
        Assert.Equal("a.step b.step c.step", Calls);
    }

    /// <summary>
    /// No frame runs after the load, so the calls must come from within the assignment to Active.
    /// The second waking only switches the object on, as it is created just once.
    /// </summary>
    [Fact]
    public void WhoSleepsIsCreatedWhenItFirstWakesInsideThatCall()
    {
        var sleeper = new GameObject("s", new Witness(calls, "s")) { Active = false };
        Load(sleeper);
        Assert.Equal("", Calls);
        game.Game.InMainThread(() => sleeper.Active = true);
        Assert.Equal("s.created s.on", Calls);
        game.Game.InMainThread(() => sleeper.Active = false);
        game.Game.InMainThread(() => sleeper.Active = true);
        Assert.Equal("s.created s.on s.off s.on", Calls);
    }

    [Fact]
    public void TheDestroyedAreGoneAtOnceAndHearOfItAtTheEndOfTheFrame()
    {
        var (parent, child) = (new GameObject("p", new Witness(calls, "p")), new GameObject("c", new Witness(calls, "c")));
        parent.Add(child);
        Load(parent);
        game.Step();
        calls.Clear();
        // Destroying takes effect in two steps. The child vanishes from its parent and refuses
        // changes at once, but its component hears of it in the next frame, after the parent has
        // been stepped. It gets no step of its own any more.
        game.Game.InMainThread(child.Destroy);
        Assert.Null(child.IfAlive());
        Assert.Empty(parent.Children);
        Assert.Null(parent.Find<Witness>()!.GameObject.Descendant("c"));
        Assert.Throws<ObjectDestroyedException>(() => child.Position = new(1, 1));
        Assert.Equal("", Calls);
        game.Step();
        Assert.Equal("p.step c.off c.destroyed", Calls);
    }

    [Fact]
    public void UnloadingASceneTellsEverybody()
    {
        Load(new GameObject("a", new Witness(calls, "a")));
        calls.Clear();
        // Unlike a destroyed object, an unloaded scene tells its components within the call,
        // without a step.
        game.Game.InMainThread(() => game.Game.Scenes.Unload(game.Game.Scenes.Loaded[0]));
        Assert.Equal("a.off a.destroyed", Calls);
    }

    /// <summary>
    /// The failing call itself is missing from the expected line because the Witness throws before
    /// it records. After a failure in created, a hears nothing more; after one in started, it is
    /// switched off before b starts.
    /// </summary>
    [Theory]
    [InlineData("created", "b.created b.on b.started b.step")]
    [InlineData("started", "a.created b.created a.on b.on a.off b.started b.step")]
    [InlineData("step", "a.created b.created a.on b.on a.started b.started b.step")]
    public void AFailingComponentTakesNothingElseDown(string call, string others)
    {
        Load(new GameObject("a", new Witness(calls, "a") { FailsIn = call }), new GameObject("b", new Witness(calls, "b")));
        game.Step();
        Assert.Equal(others, Calls);
        var failure = Assert.Single(game.Failures);
        Assert.Contains("Test/a:Witness", failure);
        // Five more frames must not report the same failure again.
        game.Step(5);
        Assert.Single(game.Failures);
    }

    [Fact]
    public void AMissingReferenceNamesTheMemberAndThePlace()
    {
        // The object has no child, so the reference friend cannot be filled. The message has to
        // name that field and the path of the object.
        Load(new GameObject("a", new Lonely()));
        var failure = Assert.Single(game.Failures);
        Assert.Contains("friend", failure);
        Assert.Contains("Test/a", failure);
    }

    /// <summary>
    /// The first parent stands at (3, 0) and is turned by 90 degrees, so the rider at (2, 0) within
    /// it is at (3, 2) in the world. The new parent is mirrored and twice as large, yet the point
    /// (1, 0) of the rider must still lie one unit above it, at a height of 3. That proves that
    /// rotation and scale are kept as well.
    /// </summary>
    [Fact]
    public void MovingKeepsThePlaceInTheWorld()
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

    private string Calls => string.Join(" ", calls);

    private void Load(params GameObject[] things)
    {
        game.RunOnMainThread(() => _ = game.Game.Scenes.Load("Test", new Template(things)));
        while (game.Game.Scenes.Find("Test") is null) game.Step();
        // Loading must not run an update, or the lines that the tests expect would begin with
        // stray steps.
        Assert.Equal(Nothing, calls.Where(call => call.EndsWith(".step")));
    }

    private sealed class Template(GameObject[] things) : SceneTemplate
    {
        public override void Build(Scene scene)
        {
            foreach (var gameObject in things) scene.Add(gameObject);
        }
    }

    private sealed class Lonely : Component
    {
        [Child] private readonly Witness friend = null!;

        protected override void OnCreated() => friend.Enabled = false;
    }

    private sealed class Witness(List<string> calls, string name) : Component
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
