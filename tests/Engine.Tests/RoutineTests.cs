namespace Pawnhollow.Tests;

public sealed class RoutineTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly List<string> said = [];

    public void Dispose() => game.Dispose();

    [Fact]
    public void Routine_runs_to_first_wait_at_once_then_once_per_frame()
    {
        var walker = game.Add(new Walker());
        Start(walker, async () =>
        {
            said.Add("a");
            await Frame();
            said.Add("b");
            await Seconds(0);
            said.Add("c");
        });
        Assert.Equal("a", Said);
        game.Step();
        Assert.Equal("a b", Said);
        game.Step();
        Assert.Equal("a b c", Said);
    }

    [Fact]
    public void StopRoutines_runs_finally_blocks_and_spares_new_routines()
    {
        var walker = game.Add(new Walker());
        Start(walker, async () =>
        {
            try
            {
                await Inner();
            }
            finally
            {
                said.Add("finally");
            }
            said.Add("never");
        });
        Start(walker, async () =>
        {
            await Frame();
            walker.StopRoutines();
            _ = walker.Run(async () =>
            {
                await Frame();
                said.Add("new");
            });
            said.Add("rest of the step");
            await Frame();
            said.Add("never");
        });
        game.Step(3);
        Assert.Equal("finally rest of the step new", Said);
        Assert.Empty(game.Failures);

        async Task Inner() => await Seconds(100);
    }

    [Fact]
    public void Awaited_routine_passes_on_result_and_failure_in_same_frame()
    {
        var (one, other) = (game.Add(new Walker()), game.Add(new Walker()));
        Routine? slow = null, broken = null, stopped = null;
        Start(one, async () =>
        {
            slow = other.Run(async () => await Frame());
            await slow;
            said.Add($"after {game.Game.Clock.Frame}");
            broken = other.Run(async () =>
            {
                await Frame();
                throw new InvalidDataException("torn map");
            });
            try
            {
                await broken;
            }
            catch (InvalidDataException)
            {
                said.Add("caught");
            }
            stopped = other.Run(async () => await Seconds(9));
            said.Add($"whole: {await stopped.Completed()}");
            await other.Run(async () => await Seconds(9));
            said.Add("never");
        });
        game.Step();
        Assert.Equal("after 1", Said);
        game.Step();
        game.Game.InMainThread(other.StopRoutines);
        game.Step();
        Assert.Equal("after 1 caught whole: False", Said);
        Assert.Empty(game.Failures);
        game.Game.InMainThread(other.StopRoutines);
        game.Step();
        Assert.Contains("waited for something that was stopped", Assert.Single(game.Failures));
    }

    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 1)]
    public void Unawaited_transient_failure_is_not_logged_as_error(bool passes, int failures)
    {
        var walker = game.Add(new Walker());
        game.RunOnMainThread(() =>
            _ = walker.Run(() => throw new InvalidOperationException("no crowns today", passes ? new TransientException() : new IOException("torn"))));
        game.Step();
        Assert.Equal(failures, game.Failures.Count());
        Assert.Contains(game.Lines, line => line.Message.Contains(passes ? "Nobody answers" : "torn"));
    }

    [Fact]
    public void Routine_ends_when_object_is_deactivated_or_destroyed()
    {
        var (sleeper, dead) = (game.Add(new Walker()), game.Add(new Walker()));
        foreach (var walker in new[] { sleeper, dead })
        {
            Start(walker, async () =>
            {
                try
                {
                    while (true) await Frame();
                }
                finally
                {
                    said.Add("end");
                }
            });
        }
        game.Game.InMainThread(() =>
        {
            sleeper.GameObject.Active = false;
            dead.GameObject.Destroy();
        });
        Assert.Equal("end end", Said);
        Assert.Throws<ObjectDestroyedException>(() => { _ = dead.Run(() => Task.CompletedTask); });
    }

    [Fact]
    public void Tween_ends_exactly_on_target_and_completes_next_frame()
    {
        var walker = game.Add(new Walker());
        var values = new List<float>();
        game.Step(1, 0.02);
        Start(walker, async () =>
        {
            await Tween(0.05, values.Add);
            said.Add($"{values.Count}");
        });
        game.Step(10, 0.02);
        Assert.Equal(1, values[^1]);
        Assert.Equal("3", Said);
    }

    private string Said => string.Join(" ", said);

    private void Start(Walker walker, Func<Task> work) => game.Game.InMainThread(() => { _ = walker.Run(work); });

    private sealed class TransientException() : Exception("Nobody answers."), ITransientFailure;

    private sealed class Walker : Component;
}
