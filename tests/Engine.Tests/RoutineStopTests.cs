/*
 * Checks that a stopped routine runs its finally blocks, goes no further and leaves the waits of
 * others alone. Worker components own the routines, which append words to a shared list; the tests
 * step the game by known times and compare the joined words, so a missing, extra or misplaced word
 * fails. Routines are started and stopped on the main thread. The last tests dispose the game
 * itself to see which routines may still finish.
 */
namespace Pawnhollow.Tests;

/// <summary>Stopping routines: from any callback, while they tidy up, and when the game exits.</summary>
public sealed class RoutineStopTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly List<string> said = [];

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("step")]
    [InlineData("late step")]
    [InlineData("drawing")]
    [InlineData("a condition")]
    [InlineData("its own condition")]
    [InlineData("its own condition, which fails")]
    [InlineData("a tween")]
    [InlineData("its own tween")]
    [InlineData("its own tween, which fails")]
    [InlineData("a finally")]
    [InlineData("itself")]
    [InlineData("the end of a frame")]
    [InlineData("twice")]
    [InlineData("outside")]
    public void Routine_stopped_from_any_callback_ends_no_other_wait(string place)
    {
        var (victim, other) = (game.Add(new Worker()), game.Add(new Worker()));
        Routine? routine = null;
        game.Step();
        game.RunOnMainThread(() =>
        {
            routine = victim.Run(Victim);
            _ = other.Run(Stopper);
        });
        CallStopIn("step", call => other.InStep = call);
        CallStopIn("late step", call => other.InLateStep = call);
        using var screen = new MemoryScreen(game.Game);
        game.Game.Display.Surface = screen;
        game.Game.Display.DrawDebugOverlay += _ =>
        {
            if (place == "drawing") Stop();
        };
        if (place == "outside") game.RunOnMainThread(Stop);
        // The new waits last 0.9 seconds. After 5 steps, 0.25 seconds have passed, and after 10
        // more 0.75, so nothing may be done yet. The last 10 steps reach 1.25 seconds, enough for
        // a stop in any of the first steps.
        game.Step(5, 0.05);
        Assert.True(routine!.WasStopped);
        Assert.False(routine.IsRunning);
        Assert.Equal("finally", Said);
        // The stop ended a wait. It must not end the waits that began afterwards.
        game.Step(10, 0.05);
        Assert.Equal("finally", Said);
        game.Step(10, 0.05);
        Assert.Equal("finally done done", Said);
        if (place.EndsWith("fails")) Assert.Contains("torn", Assert.Single(game.Failures));
        else Assert.Empty(game.Failures);

        async Task Victim()
        {
            try
            {
                if (place.StartsWith("its own condition")) await Until(() => StopAndFail());
                // The stop comes only after t has passed 0.1, when the tween is already under way.
                if (place.StartsWith("its own tween")) await Tween(1, t => _ = t > 0.1 && StopAndFail());
                // Here no wait is pending when the stop comes, so the wait that follows must end
                // the routine.
                if (place == "itself") Stop();
                await Seconds(100);
            }
            finally
            {
                said.Add("finally");
            }
            said.Add("never");
        }

        async Task Stopper()
        {
            if (place == "a condition") await Until(() => StopAndFail());
            if (place == "a tween") await Tween(0.1, _ => Stop());
            if (place == "the end of a frame") await EndOfFrame();
            if (place is "twice" or "the end of a frame") Stop();
            if (place == "twice") Stop();
            if (place != "a finally") return;
            // Stopping this third routine runs its finally block, which stops the victim, so one
            // stop happens inside another.
            var third = other.Run(async () =>
            {
                try
                {
                    await Seconds(100);
                }
                finally
                {
                    Stop();
                }
            });
            third.Stop();
        }

        // Stops the victim, then either fails or returns true, so a condition is met at the very
        // moment its routine may have been stopped. The failure must still be logged, and only
        // once.
        bool StopAndFail()
        {
            Stop();
            return place.EndsWith("fails") ? throw new InvalidDataException("torn") : true;
        }

        void Stop()
        {
            // The variable is still null if the victim gets here before its Run call has returned,
            // so the stop goes through the worker.
            if (routine is null) victim.StopRoutines();
            else if (routine.WasStopped) return;
            else routine.Stop();
            for (var i = 0; i < 2; i++)
            {
                _ = other.Run(async () =>
                {
                    await Seconds(0.9);
                    said.Add("done");
                });
            }
        }

        void CallStopIn(string name, Action<Action> set)
        {
            if (place == name) set(Stop);
        }
    }

    [Fact]
    public void Many_stopped_routines_run_their_finally_blocks()
    {
        var workers = Enumerable.Range(0, 300).Select(_ => game.Add(new Worker())).ToArray();
        game.RunOnMainThread(() =>
        {
            foreach (var worker in workers) _ = worker.Run(Work);
            foreach (var worker in workers) worker.GameObject.Destroy();
        });
        game.Step();
        // The count also proves that no routine got as far as "never".
        Assert.Equal(300, said.Count);
        Assert.Empty(game.Failures);

        async Task Work()
        {
            try
            {
                await Seconds(100);
            }
            finally
            {
                said.Add("finally");
                // A stopped routine can't wait again, even while it tidies up, so this line ends
                // the finally block.
                await Frame();
                said.Add("never");
            }
        }
    }

    [Fact]
    public void Routine_that_swallows_stop_is_abandoned()
    {
        var (stubborn, other) = (game.Add(new Worker()), game.Add(new Worker()));
        game.RunOnMainThread(() =>
        {
            var routine = stubborn.Run(Work);
            // Completed gives false for a stopped routine. The waiting routine goes on, although
            // the loop in Work has no end of its own.
            _ = other.Run(async () => said.Add($"whole: {await routine.Completed()}"));
            routine.Stop();
        });
        game.Step(2);
        Assert.Equal("whole: False", Said);
        Assert.Contains("keeps catching RoutineStoppedException", Assert.Single(game.Failures));

        static async Task Work()
        {
            while (true)
            {
                try
                {
                    // After the stop, this wait throws again in each round and the catch swallows
                    // it, until the game gives up on the routine and logs that.
                    await Frame();
                }
                catch (OperationCanceledException)
                {
                }
            }
        }
    }

    [Fact]
    public void Stopped_routine_does_not_wait_for_external_task()
    {
        var (asking, other) = (game.Add(new Worker()), game.Add(new Worker()));
        var answer = new TaskCompletionSource<string>();
        game.RunOnMainThread(() =>
        {
            var routine = asking.Run(async () =>
            {
                // The game can't end this wait, because the task isn't its own. Once the answer
                // arrives, the code still runs on to the next wait of the game, so "answer" is
                // said but "never" is not.
                said.Add(await answer.Task);
                await Frame();
                said.Add("never");
            });
            _ = other.Run(async () => said.Add($"whole: {await routine.Completed()}"));
            asking.GameObject.Destroy();
        });
        game.Step();
        Assert.Equal("whole: False", Said);
        answer.SetResult("answer");
        game.Step(3);
        Assert.Equal("whole: False answer", Said);
        Assert.Empty(game.Failures);
    }

    /// <summary>For example, a banner that is destroyed during its animation must not end the battle that raised the event.</summary>
    [Theory]
    [InlineData(false, "heard went on")]
    [InlineData(true, "")]
    public void Event_completes_even_if_a_handler_is_stopped(bool isSenderDestroyed, string expected)
    {
        var (sender, banner) = (game.Add(new Worker()), game.Add(new Worker()));
        // This handler waits in a routine of the banner, while the second one waits as part of the
        // sender's routine. Destroying the banner therefore ends only the first, and destroying
        // the sender silences the second.
        Func<int, Task> happened = async _ => await banner.Run(async () => await Seconds(1));
        happened += async _ =>
        {
            await Seconds(0.5);
            said.Add("heard");
        };
        game.RunOnMainThread(() => _ = sender.Run(async () =>
        {
            await happened.Raise(1);
            said.Add("went on");
        }));
        game.Step();
        // Only one step has passed, so both handlers are still waiting.
        game.RunOnMainThread(banner.GameObject.Destroy);
        if (isSenderDestroyed) game.RunOnMainThread(sender.GameObject.Destroy);
        game.Wait(1);
        Assert.Equal(expected, Said);
        Assert.Empty(game.Failures);
    }

    /// <summary>The game sends a last message before it exits, but only waits until the timeout. Other routines do not continue.</summary>
    [Theory]
    [InlineData(50, 60, "sent")]
    [InlineData(Timeout.Infinite, 1, "")]
    public void FinishBeforeExit_waits_for_routine_until_ShutdownTimeout(int milliseconds, double timeout, string heard)
    {
        game.Game.ShutdownTimeout = timeout;
        var (messenger, other) = (game.Add(new Worker()), game.Add(new Worker()));
        game.Game.Quitting += () =>
        {
            // Runs on real time, not on game time. The first case answers long before its timeout
            // of 60 seconds; the second never answers, so only the timeout of 1 second ends the
            // wait.
            var answer = Task.Delay(milliseconds);
            game.Game.FinishBeforeExit(messenger.Run(async () =>
            {
                await Until(() => answer.IsCompleted);
                await Frame();
                said.Add("sent");
            }));
            // Not passed to FinishBeforeExit, so it must not get the frame it waits for.
            _ = other.Run(async () =>
            {
                await Frame();
                said.Add("played on");
            });
        };
        var start = System.Diagnostics.Stopwatch.GetTimestamp();
        game.Game.Dispose();
        Assert.Equal(heard, Said);
        if (heard.Length == 0) Assert.True(System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalSeconds >= timeout);
    }

    [Fact]
    public void Routine_finishing_before_exit_may_await_another()
    {
        var (messenger, other) = (game.Add(new Worker()), game.Add(new Worker()));
        game.Game.Quitting += () => game.Game.FinishBeforeExit(messenger.Run(async () =>
        {
            await Frame();
            var key = other.Run(async () =>
            {
                await Frame();
                said.Add("key");
            });
            // Has to come before the await. Routines that aren't registered don't continue during
            // the exit, so the messenger would wait for a key that never comes.
            game.Game.FinishBeforeExit(key);
            await key;
            said.Add("sent");
        }));
        game.Game.Dispose();
        Assert.Equal("key sent", Said);
        Assert.Empty(game.Failures);
    }

    /// <summary>
    /// Joins the words in the order they were said; an empty list gives an empty string, the
    /// expected result when nobody may speak.
    /// </summary>
    private string Said => string.Join(" ", said);

    private sealed class Worker : Component
    {
        public Action? InStep { get; set; }
        public Action? InLateStep { get; set; }

        protected override void Update() => InStep?.Invoke();
        protected override void LateUpdate() => InLateStep?.Invoke();
    }
}
