using Pawnhollow.Framework;
using Pawnhollow.Scenes;

namespace Pawnhollow.Tests;

public sealed class SceneSystemTests : IDisposable
{
    private static readonly SceneTransition Blocks = new("blocks");
    private static readonly SceneTransition Fade = new("fade");

    private readonly TestGame game;

    public SceneSystemTests()
    {
        game = new TestGame(game =>
        {
            foreach (var number in Enumerable.Range(1, 12)) game.Content.Add<SceneTemplate>($"Scene {number}", () => new Empty());
            new SceneSystemInstaller(new SceneSystemSettings()).Install(game.Services);
            new ScreenOrientationInstaller(new ScreenOrientationSettings
            {
                DefaultOrientation = ScreenOrientation.LandscapeLeft,
                SceneOrientations = [("Scene 2", ScreenOrientation.Portrait), ("Scene 3", ScreenOrientation.Unknown)],
            }).Install(game.Services);
        });
    }

    private SceneSystem Scenes => game.Game.Services.Get<SceneSystem>();

    private string Loaded => string.Join(", ", game.Game.Scenes.Loaded.Select(scene => scene.Name[6..]));

    public void Dispose() => game.Dispose();

    [Fact]
    public void Excluded_scenes_survive_loading_of_others()
    {
        Scenes.ExclusionList.Add(Load(1));
        Load(2);
        Load(3, true);
        Load(2, true);
        Assert.Equal("1, 2, 3, 2", Loaded);
        // These scenes stay loaded: the active one, the excluded ones, and others with the name of the active one.
        game.RunToEnd(() => Scenes.LoadScene("Scene 4", additive: true).UnloadNonActiveBeforeLoad().Loaded());
        Assert.Equal("1, 2, 2, 4", Loaded);
        game.RunOnMainThread(() => Scenes.LoadSceneAtOnce("Scene 5"));
        Assert.Throws<ArgumentException>(() => Scenes.LoadSceneAtOnce("Scene 5"));
        game.Until(() => Loaded == "1, 5");
        Assert.Equal("Scene 5", game.Game.Scenes.Active!.Name);
        game.ExpectNoFailures();
    }

    [Fact]
    public void Scene_history_holds_last_nine_scenes()
    {
        Load(1);
        Load(1);
        for (var i = 2; i <= 10; i++) Load(i);
        Assert.Equal(Enumerable.Range(2, 9).Select(number => $"Scene {number}"), Scenes.History);
    }

    [Fact]
    public void BindSubScene_passes_scene_name_to_next_scene_only()
    {
        Scenes.BindSubScene(new SceneField("Scene 2"));
        var first = Load(1);
        Assert.Equal("Scene 2", first.Services.Get<SceneField>().SceneName);
        Load(2);
        Assert.Null(game.Game.Services.Find<SceneField>());
    }

    [Fact]
    public void Window_orientation_follows_last_loaded_scene()
    {
        Load(1);
        Assert.False(game.Game.Display.WantsPortrait);
        var upright = Load(2, true);
        Assert.True(game.Game.Display.WantsPortrait);
        game.RunOnMainThread(() => game.Game.Scenes.Unload(upright));
        Assert.False(game.Game.Display.WantsPortrait);
        Load(2);
        Load(3);
        Assert.False(game.Game.Display.WantsPortrait);
    }

    [Fact]
    public void TransitionScreen_stays_until_user_confirms()
    {
        var (text, question) = (new Label(), new Group("Question"));
        var screen = new TransitionScreen { ProgressText = text, Confirmation = question };
        using var asking = new TestGame(game =>
        {
            game.Content.Add<SceneTemplate>("Scene 1", () => new Empty());
            game.Content.Add<TransitionerTemplate>("asks", () =>
            {
                var cover = new ViewTransitioner();
                _ = new Canvas { new InputBlocker(), text, question }.With(cover, screen, new View());
                return cover;
            });
            var transition = new SceneTransition("asks") { OutroMode = OutroMode.UserConfirmation, OutroDelay = 0.2 };
            new SceneSystemInstaller(new SceneSystemSettings
            {
                TransitionsEnabled = true,
                Transitions = new() { FallbackTransition = transition },
            }).Install(game.Services);
        });
        SceneAsyncOperation operation = null!;
        asking.RunOnMainThread(() => operation = asking.Game.Services.Get<SceneSystem>().LoadScene("Scene 1"));
        operation.AllowSceneActivation = false;
        asking.Until(() => screen.State == TransitionScreenState.Loading);
        ((IProgress<float>)operation).Report(0.125f);
        asking.Step(2);
        Assert.Equal("12", text.Text);
        operation.AllowSceneActivation = true;
        asking.Until(() => operation.IsDone);
        asking.Wait(3);
        Assert.Equal(("100", true, true), (text.Text, question.GameObject.Active, screen.IsAlive));
        asking.RunOnMainThread(screen.OutroUserConfirm);
        asking.Wait(0.15);
        Assert.Equal(TransitionScreenState.Outro, screen.State);
        asking.Until(() => !screen.IsAlive, 1);
        Assert.DoesNotContain(asking.Failures, failure => !failure.Contains("Font"));
    }

    [Theory]
    [InlineData("Map", "Home", "blocks")]
    [InlineData("Map", "World", "fade")]
    [InlineData("Home", "World", null)]
    [InlineData("World", "Map", "blocks")]
    public void First_matching_rule_chooses_scene_transition(string from, string to, string? expected)
    {
        var settings = new SceneTransitionSettings
        {
            FallbackTransition = Blocks,
            Transitions = [new(Blocks, To: "Home"), new(Fade, From: "Map"), new(null, From: "Home", To: "World")],
        };
        Assert.Equal(expected, settings.GetTransition(from, to)?.Transitioner);
    }

    [Fact]
    public void AccessibilityManager_remembers_whether_it_is_enabled()
    {
        var preferences = game.Game.Preferences;
        var settings = new AccessibilitySettings { SaveEnabledState = true, IsReaderEnabled = true };
        var manager = new AccessibilityManager(new ScreenReaderStub(preferences), settings);
        Assert.Equal((false, true), (manager.IsEnabled, manager.IsReaderEnabled));
        manager.IsEnabled = true;
        Assert.True(new AccessibilityManager(new ScreenReaderStub(preferences), settings).IsEnabled);
        Assert.False(new AccessibilityManager(new ScreenReaderStub(preferences), settings with { SaveEnabledState = false }).IsEnabled);
    }

    private Scene Load(int number, bool additive = false) => game.RunToEnd(() => Scenes.LoadScene($"Scene {number}", additive).Loaded());

    private sealed class Empty : SceneTemplate
    {
        public override void Build(Scene scene)
        {
        }
    }
}
