using Pawnhollow.Content;
using Pawnhollow.Scenes;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>Goes from scene to scene as a child does, who taps where and when it likes.</summary>
public sealed class TransitionTests
{
    private readonly List<string> log = [];

    [Theory]
    [InlineData("fade")]
    [InlineData("blocks")]
    public void TheCoverComesAtOnceAndTouchesWorkAsSoonAsItIsGone(string transition)
    {
        using var game = Begin(transition);
        var clicked = game.Game.Clock.RealTime;
        game.Tap("to Beach");
        game.Until(() => game.Game.Scenes.Home.Find<TransitionScreen>() is not null, 0.1);
        game.Wait(transition == "blocks" ? 0.5 : 0.15);
        game.Save("transition-" + transition);
        game.Until(() => game.Game.Scenes.Find("Beach") is not null, 2);
        game.Until(() => game.Game.Scenes.Home.Find<TransitionScreen>() is null, 2);
        game.Tap("to Meadow");
        game.Until(() => game.Game.Scenes.Find("Meadow") is not null, 3);
        Assert.Equal(["Meadow", "Beach", "Meadow"], log);
        game.ExpectNoFailures();
    }

    private TestGame Begin(string transition)
    {
        var settings = new SceneSystemSettings
        {
            TransitionsEnabled = true,
            Transitions = new SceneTransitionSettings { FallbackTransition = new SceneTransition(transition) },
        };
        var game = new TestGame(game => game.Services.Bind(settings), AllContent.Install, game =>
        {
            game.Content.Add<SceneTemplate>("Meadow", () => new Place(log, "Meadow", "Beach", new SKColor(0xa5, 0xc4, 0x6a)));
            game.Content.Add<SceneTemplate>("Beach", () => new Place(log, "Beach", "Meadow", new SKColor(0xea, 0xc0, 0x83)));
        });
        game.Load("Meadow");
        return game;
    }

    private sealed class Place(List<string> log, string name, string next, SKColor colour) : SceneTemplate
    {
        public override void Build(Scene scene)
        {
            log.Add(name);
            scene.Game.Display.Background = colour;
            scene.Add(new Canvas { new Button(text: next, clicked: () => _ = scene.Game.Services.Get<SceneSystem>().LoadScene(next), name: "to " + next).At(Anchor.Middle) });
        }
    }
}
