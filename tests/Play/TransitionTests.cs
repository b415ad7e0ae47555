using Pawnhollow.Content;
using Pawnhollow.Framework;
using Pawnhollow.Scenes;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>Scene changes while the player taps anywhere at any time.</summary>
public sealed class TransitionTests : IDisposable
{
    private readonly List<string> log = [];
    private TestGame game = null!;

    private SceneSystem Scenes => game.Game.Services.Get<SceneSystem>();

    private bool IsCovered => game.Game.Scenes.PersistentScene.Find<TransitionScreen>() is not null;

    private IEnumerable<string> Loaded => game.Game.Scenes.Loaded.Where(scene => !scene.IsContext).Select(scene => scene.Name);

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("fade")]
    [InlineData("blocks")]
    public void Cover_starts_at_once_and_new_scene_accepts_taps_after_it(string name)
    {
        Begin(name);
        using var before = game.TakeSnapshot();
        var button = game.Game.Input.Find("go")!.Value;
        game.Game.Input.Press(button);
        game.Step();
        using (var next = game.TakeSnapshot()) Assert.True(next.Difference(before) > 0, "The button has not answered in the next frame.");
        game.Game.Input.Release(button);
        game.Wait(0.1);
        using (var soon = game.TakeSnapshot()) Assert.True(soon.Difference(before) > 0.01, "The cover has not begun 0.1 s after the tap.");
        game.Wait(name == "blocks" ? 0.4 : 0.1);
        game.SavePicture($"transition-{name}-1");
        game.Until(() => Loaded.Contains("There"), 2);
        game.Step(3);
        game.SavePicture($"transition-{name}-2");
        // Tap all the time, on the old scene and on the new one.
        while (IsCovered) game.Tap("go");
        Assert.Equal(["Here", "There"], log);
        if (name == "blocks")
        {
            // The numbers of neighbouring blocks differ by one, and so do their notes.
            var notes = game.PlayedSoundNames.Where(sound => sound.Contains("block-")).Select(sound => sound[^1] - '0').ToArray();
            Assert.Equal(19, notes.Length);
            Assert.All(notes.Zip(notes.Skip(1)), pair => Assert.Equal(1, Math.Abs(pair.First - pair.Second)));
        }
        // So soon after the last tap on the cover, one at the same place would be its repetition.
        game.Wait(Input.RepeatTime);
        game.Tap("go");
        game.Until(() => Loaded.Contains("Elsewhere"), 3);
        Assert.Equal(["Here", "There", "Elsewhere"], log);
        game.ExpectNoFailures();
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1111, 777)]
    [InlineData(541, 967)]
    public void Block_cover_hides_whole_window(int width, int height)
    {
        Begin();
        game.Game.Display.Resize(width, height);
        SceneAsyncOperation operation = null!;
        game.RunOnMainThread(() =>
        {
            operation = Scenes.LoadScene("There");
            operation.AllowSceneActivation = false;
        });
        game.Step(2);
        var open = Holes();
        game.Wait(0.1);
        Assert.True(Holes() < open - 0.02, "The cover has not begun after 0.1 s.");
        game.Wait(1.4);
        game.SavePicture($"transition-{width}");
        Assert.Equal(0, Holes());
        // The player may maximise the window meanwhile.
        game.Game.Display.Resize(2 * width, height);
        game.Step(2);
        Assert.Equal(0, Holes());

        // Pixels that change with the background colour are not covered.
        double Holes()
        {
            game.Game.Display.Background = SKColors.Black;
            using var dark = game.TakeSnapshot();
            game.Game.Display.Background = SKColors.White;
            using var light = game.TakeSnapshot();
            return light.Difference(dark);
        }
    }

    [Theory]
    [InlineData("Never ready")]
    [InlineData("Broken")]
    [InlineData("Nowhere")]
    public void Failed_scene_load_returns_to_playable_scene(string name)
    {
        Begin();
        SceneAsyncOperation operation = null!;
        game.RunOnMainThread(() => operation = Scenes.LoadScene(name));
        game.Until(() => IsCovered);
        game.Until(() => !IsCovered, 4);
        Assert.Throws<InvalidOperationException>(() => game.RunToEnd(operation.Loaded));
        Assert.Contains(game.Failures, failure => failure.Contains(name));
        Assert.Empty(Scenes.LoadingQueue);
        Assert.Equal(["Here"], Loaded);
        game.Tap("go");
        game.Until(() => Loaded.Contains("There"), 3);
    }

    [Fact]
    public void Second_request_for_scene_being_loaded_is_refused()
    {
        Begin();
        SceneAsyncOperation first = null!, second = null!;
        game.RunOnMainThread(() => (first, second) = (Scenes.LoadScene("There"), Scenes.LoadScene("There")));
        Assert.Throws<InvalidOperationException>(() => game.RunToEnd(second.Loaded));
        Assert.Equal("Scene There already loading", second.Failure!.Message);
        Assert.Equal("There", game.RunToEnd(first.Loaded).Name);
        game.Until(() => !IsCovered, 3);
        Assert.Equal(["Here", "There"], log);
        Assert.Equal(["There"], Loaded);
    }

    [Fact]
    public void Cover_stays_until_both_additive_scenes_are_ready()
    {
        Begin();
        SceneAsyncOperation other = null!;
        game.RunOnMainThread(() =>
        {
            _ = Scenes.LoadScene("There", additive: true);
            other = Scenes.LoadScene("Elsewhere", additive: true);
            other.AllowSceneActivation = false;
        });
        game.Until(() => Loaded.Contains("There"));
        game.Wait(2);
        Assert.True(IsCovered);
        game.SavePicture("transition-waits");
        other.AllowSceneActivation = true;
        game.Until(() => !IsCovered, 3);
        Assert.Equal(["Here", "There", "Elsewhere"], Loaded);
        game.ExpectNoFailures();
    }

    [Theory]
    [InlineData("fade")]
    [InlineData("blocks")]
    public void Scene_loaded_from_paused_game_is_not_paused(string name)
    {
        Begin(name);
        PauseUntilUnloaded();
        game.Tap("go");
        game.Until(() => Loaded.Contains("There"), 2);
        game.Until(() => !IsCovered, 2);
        Assert.False(game.Game.Clock.IsPaused);
        game.ExpectNoFailures();
    }

    [Fact]
    public void Escape_closes_dialog_first_and_is_ignored_under_cover()
    {
        Begin();
        var dialog = new View();
        game.RunOnMainThread(() =>
        {
            var scene = game.Game.Scenes.Active!;
            scene.Add(new Canvas("Screen").With(new KeyHandler(Key.Escape, () => _ = Scenes.LoadScene("There"))));
            scene.Add(new Canvas("Dialog", 1) { new Image("panel").At(Anchor.Middle) }
                .With(dialog, new KeyHandler(Key.Escape, () => dialog.SetVisible(false))));
        });
        game.Step();
        game.Press(Key.Escape);
        Assert.False(dialog.Visible);
        Assert.Empty(Scenes.LoadingQueue);
        game.Press(Key.Escape);
        game.Until(() => IsCovered);
        while (IsCovered) game.Press(Key.Escape);
        Assert.Equal(["Here", "There"], log);
        game.ExpectNoFailures();
    }

    [Fact]
    public void ParentalGate_blocks_flow_until_it_is_passed()
    {
        Begin();
        game.RunOnMainThread(() =>
        {
            var start = new FlowState("Start", () => Screen("Start", "parents", "parents"));
            var parents = new FlowState("Parents", () => Screen("Parents", "done", "done")) { IsParentalGateNeeded = true };
            start.On("parents", parents);
            parents.On("done", new StateEnd());
            var gate = new ParentalGate(() => Screen("Gate", "wrong", ParentalGate.Fail, "right", ParentalGate.Success));
            var flow = new FlowController(new StateMachine("Welcome", start, parents), gate);
            flow.FlowEnded += () => _ = Scenes.LoadScene("There");
            game.Game.Scenes.Active!.Add(new Canvas("Flow", 1).With(flow));
        });
        game.Step(2);
        game.Tap("parents");
        game.Tap("wrong");
        game.Tap("parents");
        game.Tap("right");
        game.Tap("done");
        game.Until(() => Loaded.Contains("There"), 2);
        game.Until(() => !IsCovered, 2);
        game.ExpectNoFailures();

        static GameObject Screen(string name, params string[] buttons) => new Group(name)
        {
            new Row(20).Holding(buttons.Chunk(2).Select(pair => new Button(text: pair[0], name: pair[0])
                .With(new TriggerOnClick(pair[1])))).At(Anchor.Bottom, 0, 40),
        }.GameObject;
    }

    [Fact]
    public void Random_requests_and_taps_end_in_one_uncovered_scene()
    {
        for (var seed = 0; seed < (LongTests.IsWanted ? 500 : 12); seed++)
        {
            var random = new Random(seed);
            Begin(seed % 2 == 0 ? "blocks" : "fade");
            for (var i = 0; i < 30; i++)
            {
                switch (random.Next(6))
                {
                    case 0 or 1:
                        string[] names = ["Here", "There", "Elsewhere", "Broken", "Never ready"];
                        game.RunOnMainThread(() => _ = Scenes.LoadScene(names[random.Next(names.Length)]));
                        break;
                    case 2:
                        game.Press(Key.Escape);
                        break;
                    case 3:
                        PauseUntilUnloaded();
                        break;
                    default:
                        game.Tap(new System.Numerics.Vector2(640, 360));
                        break;
                }
                game.Step(random.Next(1, 40), random.NextDouble() * 0.05);
            }
            game.Until(() => !IsCovered && Scenes.LoadingQueue.Count == 0);
            Assert.Single(Loaded);
            Assert.All(game.Failures, failure => Assert.Matches("already loading|Broken|Never ready", failure));
            // Taps reach the scene again, after the time in which one could be the second half of a double tap on the cover.
            game.Wait(Input.RepeatTime);
            var before = log.Count;
            game.Tap("go");
            game.Until(() => log.Count > before, 3, $"The button of {Loaded.Single()} is dead, seed {seed}");
        }
    }

    /// <summary>Pauses the game until the scene is unloaded.</summary>
    private void PauseUntilUnloaded() => game.RunOnMainThread(() =>
    {
        var sleeper = new Image();
        if (game.Game.Scenes.Active is not { } scene) return;
        scene.Add(sleeper.GameObject);
        _ = sleeper.Run(async () =>
        {
            using var rest = game.Game.Clock.Pause();
            await Until(() => false);
        });
    });

    private void Begin(string transition = "blocks")
    {
        game?.Dispose();
        var settings = new SceneSystemSettings
        {
            TransitionsEnabled = true,
            FallbackScene = "Here",
            Transitions = new SceneTransitionSettings { FallbackTransition = new SceneTransition(transition) },
        };
        game = new TestGame(game => game.Services.Bind(settings), AllContent.Install, game =>
        {
            Add("Here", new SKColor(0xa5, 0xc4, 0x6a));
            Add("There", new SKColor(0xea, 0xc0, 0x83));
            Add("Elsewhere", new SKColor(0x6c, 0xc1, 0xbb));
            game.Content.Add<SceneTemplate>("Never ready", () => new Broken { NeverReady = true });
            game.Content.Add<SceneTemplate>("Broken", () => new Broken());

            void Add(string name, SKColor colour) => game.Content.Add<SceneTemplate>(name, () => new Place(log, name, colour));
        });
        game.Load("Here");
    }

    private sealed class Place(List<string> log, string name, SKColor colour) : SceneTemplate
    {
        public override void Build(Scene scene)
        {
            log.Add(name);
            scene.Game.Display.Background = colour;
            var next = name == "Here" ? "There" : "Elsewhere";
            scene.Add(new Canvas { new Button(text: next, clicked: () => _ = scene.Game.Services.Get<SceneSystem>().LoadScene(next), name: "go")
                .At(Anchor.Middle) });
        }
    }

    /// <summary>Makes the button on its object request a trigger of the flow controller.</summary>
    private sealed class TriggerOnClick(string trigger) : Component
    {
        protected override void OnCreated() =>
            GameObject.Get<Button>().Clicked += () => GameObject.FindAbove<FlowController>()!.TriggerRequested = trigger;
    }

    private sealed class Broken : SceneTemplate
    {
        public bool NeverReady { get; init; }

        public override Task Prepare(Game game, IProgress<float> progress) =>
            NeverReady ? throw new IOException("The disk is gone.") : Task.CompletedTask;

        public override void Build(Scene scene) => throw new InvalidOperationException("A stone is missing.");
    }
}
