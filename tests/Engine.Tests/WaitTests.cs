namespace Pawnhollow.Tests;

/// <summary>Rules that all kinds of waits have in common.</summary>
public sealed class WaitTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly List<string> said = [];

    public void Dispose() => game.Dispose();

    [Fact]
    public void Waits_end_in_fixed_order_within_frame()
    {
        var (first, second) = (game.Add(new Worker(said)), game.Add(new Worker(said)));
        game.Step();
        said.Clear();
        // Waits end in the order in which their routines began, whatever the component. Only `EndOfFrame` comes later, after drawing.
        Start(second, () => Say("two", () => Frame()));
        Start(first, () => Say("three", () => Seconds(0)));
        Start(second, () => Say("four", () => Until(() => true)));
        Start(first, () => Say("end", () => EndOfFrame()));
        game.RunOnMainThread(() => game.Game.Display.DrawDebugOverlay += _ => said.Add("drawn"));
        using var screen = new MemoryScreen(game.Game);
        game.Game.Display.Surface = screen;
        game.Step();
        Assert.Equal("step step two three four late late drawn end", Said);
    }

    [Fact]
    public void Cancelled_token_ends_wait_and_forbids_new_ones()
    {
        var worker = game.Add(new Worker([]));
        using var source = new CancellationTokenSource();
        var done = Task.FromResult(1);
        Start(worker, () => Try("seconds", () => Seconds(100, source.Token).AsTask()));
        game.Step();
        source.Cancel();
        Assert.Equal("", Said);
        game.Step();
        Assert.Equal("seconds", Said);
        Start(worker, async () =>
        {
            await Try("condition", () => Until(() => true, source.Token).AsTask());
            await Try("task", () => Until(done, source.Token));
            await Try("frame", () => Frame(source.Token).AsTask());
            await Try("tween", () => Tween(1, _ => said.Add("moved"), source.Token).AsTask());
        });
        Assert.Equal("seconds condition task frame tween", Said);

        async Task Try(string what, Func<Task> wait)
        {
            try
            {
                await wait();
            }
            catch (OperationCanceledException)
            {
                said.Add(what);
            }
        }
    }

    [Fact]
    public void Until_returns_false_after_timeout()
    {
        var (worker, ready) = (game.Add(new Worker([])), false);
        Start(worker, () => Ask(1));
        Start(worker, () => Ask(2));
        game.Wait(0.9);
        Assert.Equal("", Said);
        game.Wait(0.2);
        Assert.Equal("1 False", Said);
        ready = true;
        game.Step();
        Assert.Equal("1 False 2 True", Said);

        async Task Ask(double timeout) => said.Add($"{timeout} {await Until(() => ready, timeout)}");
    }

    [Fact]
    public void Routine_failure_is_logged_if_its_awaiter_is_destroyed()
    {
        var (failing, waiting) = (game.Add(new Worker([])), game.Add(new Worker([])));
        game.RunOnMainThread(() =>
        {
            var routine = failing.Run(async () =>
            {
                await Seconds(0.1);
                throw new InvalidDataException("torn");
            });
            _ = waiting.Run(async () => await routine);
        });
        game.Step();
        game.RunOnMainThread(waiting.GameObject.Destroy);
        game.Wait(0.2);
        Assert.Contains("torn", Assert.Single(game.Failures));
    }

    [Fact]
    public void Stop_reaches_all_branches_of_All()
    {
        var worker = game.Add(new Worker([]));
        Start(worker, async () =>
        {
            try
            {
                await All(Branch("a", 1), Branch("b", 2));
            }
            finally
            {
                said.Add("all");
            }
        });
        game.Step();
        game.RunOnMainThread(worker.StopRoutines);
        Assert.Equal("a b all", Said);

        async Task Branch(string name, double seconds)
        {
            try
            {
                await Seconds(seconds);
            }
            finally
            {
                said.Add(name);
            }
        }
    }

    [Fact]
    public void Waiting_routines_allocate_no_memory()
    {
        var ready = false;
        for (var i = 0; i < 20; i++)
        {
            var worker = game.Add(new Worker([]) { Enabled = false });
            Start(worker, async () =>
            {
                while (true) await Frame();
            });
            Start(worker, async () =>
            {
                while (true) await Seconds(0.05);
            });
            Start(worker, async () =>
            {
                while (true) await EndOfFrame();
            });
            Start(worker, async () => await Until(() => ready));
            Start(worker, async () => await Tween(1000, Ease.QuadInOut, _ => { }));
        }
        game.Step(100);
        var before = GC.GetAllocatedBytesForCurrentThread();
        game.Step(100);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>Runs hundreds of routines that randomly wait, and start, stop, activate and destroy each other.</summary>
    [Fact]
    public void Routine_stress_test_is_deterministic_for_each_seed()
    {
        var frames = LongTests.IsWanted ? 20000 : 1000;
        var first = new Crowd(1, frames).Play();
        Assert.Equal(first, new Crowd(1, frames).Play());
        Assert.NotEqual(first, new Crowd(2, frames).Play());
        Assert.True(first.Count > frames, $"Only {first.Count} lines.");
    }

    private string Said => string.Join(" ", said);

    private async Task Say(string word, Func<ValueTask> wait)
    {
        await wait();
        said.Add(word);
    }

    private void Start(Worker worker, Func<Task> work) => game.RunOnMainThread(() => _ = worker.Run(work));

    private sealed class Worker(List<string> said) : Component
    {
        protected override void Update() => said.Add("step");

        protected override void LateUpdate() => said.Add("late");
    }
}
