using Pawnhollow.Scenes;

namespace Pawnhollow.Tests;

/// <summary>Loads without any cover, so that only the way of the scenes counts.</summary>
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
    public void ScenesThatAreExcludedSurviveAllOthers()
    {
        Scenes.ExclusionList.Add(Load(1));
        Load(2);
        Load(3, true);
        Assert.Equal("1, 2, 3", Loaded);
        // Only the one in which the child is stays with those that are excluded.
        game.Play(() => Scenes.LoadScene("Scene 4", additive: true).UnloadNonActiveBeforeLoad().Loaded());
        Assert.Equal("1, 2, 4", Loaded);
        game.Do(() => Scenes.LoadSceneAtOnce("Scene 5"));
        Assert.Throws<ArgumentException>(() => Scenes.LoadSceneAtOnce("Scene 5"));
        game.Until(() => Loaded == "1, 5");
        Assert.Equal("Scene 5", game.Game.Scenes.Active!.Name);
        game.ExpectNoFailures();
    }

    [Fact]
    public void TheHistoryHoldsTheLastNineAndLeadsBack()
    {
        Load(1);
        Load(1);
        for (var i = 2; i <= 10; i++) Load(i);
        Assert.Equal(Enumerable.Range(2, 9).Select(number => $"Scene {number}"), Scenes.History);
        var loader = game.Add(new SceneLoader());
        game.Do(() => loader.LoadPreviousScene());
        game.Until(() => Loaded == "9");
    }

    [Fact]
    public void ASceneLearnsWhichOneComesAfterIt()
    {
        var loader = game.Add(new SceneLoader { Scene = new SceneField("Scene 1"), SubSceneInjection = new SceneField("Scene 2") });
        var first = game.Play(() => loader.LoadScene().Loaded());
        Assert.Equal("Scene 2", first.Services.Get<SceneField>().SceneName);
        Load(2);
        Assert.Null(game.Game.Services.Find<SceneField>());
    }

    [Fact]
    public void TheWindowTakesTheShapeOfTheSceneThatCameLast()
    {
        Load(1);
        Assert.False(game.Game.Display.Upright);
        var upright = Load(2, true);
        Assert.True(game.Game.Display.Upright);
        game.Do(() => game.Game.Scenes.Unload(upright));
        Assert.False(game.Game.Display.Upright);
        Load(2);
        Load(3);
        Assert.False(game.Game.Display.Upright);
    }

    [Theory]
    [InlineData("Map", "Home", "blocks")]
    [InlineData("Map", "World", "fade")]
    [InlineData("Home", "World", null)]
    [InlineData("World", "Map", "blocks")]
    public void TheFirstRowThatFitsChoosesTheTransition(string from, string to, string? expected)
    {
        var settings = new SceneTransitionSettings
        {
            FallbackTransition = Blocks,
            Transitions = [new(Blocks, To: "Home"), new(Fade, From: "Map"), new(null, From: "Home", To: "World")],
        };
        Assert.Equal(expected, settings.GetTransition(from, to)?.Transitioner);
    }

    [Fact]
    public void TheScreenReaderRemembersWhetherItIsWanted()
    {
        var preferences = game.Game.Preferences;
        var settings = new AccessibilitySettings { SaveEnabledState = true, IsReaderEnabled = true };
        var manager = new AccessibilityManager(new QuietScreenReader(preferences), settings);
        Assert.Equal((false, true), (manager.IsEnabled, manager.IsReaderEnabled));
        manager.IsEnabled = true;
        Assert.True(new AccessibilityManager(new QuietScreenReader(preferences), settings).IsEnabled);
        Assert.False(new AccessibilityManager(new QuietScreenReader(preferences), settings with { SaveEnabledState = false }).IsEnabled);
    }

    private Scene Load(int number, bool additive = false) => game.Play(() => Scenes.LoadScene($"Scene {number}", additive).Loaded());

    private sealed class Empty : SceneTemplate
    {
        public override void Build(Scene scene)
        {
        }
    }
}
