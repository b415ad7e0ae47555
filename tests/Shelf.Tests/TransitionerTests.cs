/*
 * Checks how the transition manager puts covers over running work: when a cover comes, who shares
 * it, and that it goes after a failure. `FakeTransitioner` and `Work` write their steps into the
 * shared `log`, and the tests compare its order. The last test uses a real `SceneTransitioner` on
 * a `Game` of its own, because there the question is whether painting has finished. Covers take
 * real time and work takes game time, so the tests step with `Until` until the tasks are complete
 * instead of counting seconds.
 */
namespace Pawnhollow.Tests;

public sealed class TransitionerTests : IDisposable
{
    private readonly List<string> log = [];
    private readonly TestGame game;
    private int made;

    public TransitionerTests() => game = new TestGame(game =>
    {
        // Transient, so each request for a cover makes a new one, and `made` gives it the next
        // number. The numbers in the log thus tell a shared cover from a second one.
        game.Services.Bind<FakeTransitioner>().From(_ => new FakeTransitioner(log, $"cover {++made}")).As<ITransitioner>().AsTransient();
        new TransitionInstaller("").Install(game.Services);
    });

    private ITransitionerManager Manager => game.Game.Services.Get<ITransitionerManager>();

    private string Log => string.Join(", ", log);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Second_transition_shares_running_cover()
    {
        Task first = null!, second = null!;
        game.RunOnMainThread(() =>
        {
            first = Manager.Transition(Work("short", 0.2));
            second = Manager.Transition(Work("long", 1));
        });
        game.Until(() => first.IsCompleted && second.IsCompleted);
        // The first work waits for the cover, but the second starts at once, while the cover is
        // still coming. The cover goes only after the longer work, and no `cover 2` appears.
        Assert.Equal(
            "cover 1 comes, long begins, cover 1 is there, short begins, short ends, long ends, cover 1 goes, cover 1 is gone", Log);
        Assert.Equal(TransitionState.None, Manager.State);
    }

    [Fact]
    public void Transition_during_outro_gets_its_own_cover()
    {
        game.RunOnMainThread(() => _ = Manager.Transition(Work("first", 0)));
        game.Until(() => Manager.State == TransitionState.Outro);
        // Drops the lines up to `cover 1 goes`, so the log starts in the middle of the outro.
        log.Clear();
        Task second = null!;
        game.RunOnMainThread(() => second = Manager.Transition(Work("second", 0), intro: false, outro: false));
        game.Until(() => second.IsCompleted);
        // The second transition waits until the old cover is gone. The new cover is then expected
        // to come and go although `intro` and `outro` are false.
        Assert.Equal("cover 1 is gone, cover 2 comes, cover 2 is there, second begins, second ends, cover 2 goes, cover 2 is gone", Log);
    }

    /// <summary>
    /// Each case names the place of the failure: `work` throws in the work, `token` cancels after
    /// the start, and `intro` and `outro` are compared with the step name in
    /// `FakeTransitioner.Move`.
    /// </summary>
    [Theory]
    [InlineData("work")]
    [InlineData("token")]
    [InlineData("intro")]
    [InlineData("outro")]
    public void Failed_transition_removes_its_cover(string what)
    {
        using var source = new CancellationTokenSource();
        var transitioner = new FakeTransitioner(log, "cover") { Fails = what };
        Task task = null!;
        game.RunOnMainThread(() =>
            task = Manager.Transition(transitioner, what == "work" ? _ => throw new IOException("No answer.") : Work("work", 1), source.Token));
        if (what == "token") source.Cancel();
        game.Until(() => task.IsCompleted);
        // Not successful covers both a faulted and a cancelled task, since the cases end in
        // different ways.
        Assert.False(task.IsCompletedSuccessfully);
        // A failing outro throws before it can log `is gone`, so the cover has to be disposed
        // instead. In the other cases the outro still runs to its end, even after a failed intro.
        Assert.Equal(what == "outro" ? "cover is torn down" : "cover is gone", log[^1]);
        Assert.Equal(TransitionState.None, Manager.State);
    }

    [Fact]
    public void Cover_stays_until_transition_is_disposed()
    {
        game.RunToEnd(async () =>
        {
            // The inner `await` ends when the cover is there, and the end of the `await using`
            // plays the outro and waits for it.
            await using (await new FakeTransitioner(log, "cover").Transition()) log.Add("work");
        });
        Assert.Equal("cover comes, cover is there, work, cover goes, cover is gone", Log);
    }

    [Fact]
    public void Cover_is_not_removed_before_scene_is_painted()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        var art = Directory.CreateDirectory(Path.Combine(folder, "art")).FullName;
        // Turbulence with 24 octaves is slow to compute, so the picture is still being painted
        // when the work of the transition is done.
        File.WriteAllText(Path.Combine(art, "clouds.svg"), """
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 200" width="400" height="200">
            <defs><filter id="haze" x="0" y="0" width="1" height="1"><feTurbulence baseFrequency="0.02" numOctaves="24"/></filter></defs>
            <rect width="400" height="200" filter="url(#haze)"/>
            </svg>
            """);
        using (var own = new Game(new GameSettings { DataFolder = Path.Combine(folder, "data"), AssetsFolder = folder }))
        {
            using var screen = new MemoryScreen(own);
            var cover = new TestCover();
            // `SceneTransitioner` finds the cover by the name `cover`. The factory returns the
            // instance made above, so the test can read its result afterwards.
            own.Content.Add<TransitionerTemplate>("cover", () =>
            {
                _ = new Canvas("TestCover", 1).With(cover);
                return cover;
            });
            own.Display.Surface = screen;
            Task transition = null!;
            own.InMainThread(() => transition = new SceneTransitioner(own, "cover").Transition(async _ =>
            {
                own.Scenes.PersistentScene.Add(new GameObject("Camera", new Camera()));
                own.Scenes.PersistentScene.Add(new GameObject("Clouds", new Sprite("clouds")));
                await EndOfFrame();
            }));
            // Tiny steps: the other threads finish painting before the timeout for it, which counts game time.
            while (!transition.IsCompleted) own.Step(0.0001);
            Assert.False(cover.EndedTooEarly);
            // The block disposes the screen before the game, so the game must let go of it first.
            own.Display.Surface = null;
        }
        // Only after the block, because the game keeps its data and assets in this folder until it
        // is disposed.
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// The first line is written as soon as the manager calls the work, before any waiting, so its
    /// place in the log is the moment of the call.
    /// </summary>
    private Func<CancellationToken, Task> Work(string name, double seconds) => async token =>
    {
        log.Add(name + " begins");
        await Seconds(seconds, token);
        log.Add(name + " ends");
    };

    private sealed class FakeTransitioner(List<string> log, string name) : ITransitioner
    {
        public string Fails { get; init; } = "";

        public Task Intro(CancellationToken token = default) => Move("intro", "comes", "is there", token);

        public Task Outro(CancellationToken token = default) => Move("outro", "goes", "is gone", token);

        public void Dispose() => log.Add(name + " is torn down");

        /// <summary>
        /// Logs the beginning at once and the end after 0.3 real seconds. If this step is to fail,
        /// it throws in between, so the log has the beginning without the end.
        /// </summary>
        private async Task Move(string what, string begins, string ends, CancellationToken token)
        {
            log.Add($"{name} {begins}");
            await RealSeconds(0.3, token);
            if (Fails == what) throw new InvalidOperationException("The cover is stuck.");
            log.Add($"{name} {ends}");
        }
    }

    private sealed class TestCover : MonoTransitioner
    {
        public bool EndedTooEarly { get; private set; }

        public override Task Intro(CancellationToken token = default) => Task.CompletedTask;

        /// <summary>
        /// Called when the cover is about to go, so this is the moment to note whether the display
        /// is still painting ahead.
        /// </summary>
        public override Task Outro(CancellationToken token = default)
        {
            EndedTooEarly = Game.Display.IsPaintingAhead;
            return Task.CompletedTask;
        }
    }
}
