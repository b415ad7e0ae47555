/*
 * Checks that the gate shown to a player accepts the requested shape alone, and offers new shapes
 * after a wrong answer.
 */
namespace Pawnhollow.Tests;

public sealed class ShapesGateTests
{
    [Fact]
    public void ShapesGate_opens_only_for_requested_shape()
    {
        using var languages = new TestLanguages("gate-shape=Touch the {0} {1}", "");
        var game = languages.Game;
        game.Game.Services.Bind<Screens>();
        game.Game.Services.Bind<BuildEnv>();
        game.Game.Services.Bind<DebugLogAnalytics>().As<IAnalytics>();
        game.Add(new GameObject("Meadow"));
        var hasPassed = false;
        // The task is not awaited, because it ends only when the gate has been answered.
        game.RunOnMainThread(() => _ = Ask());
        game.Wait(1);
        // Shape buttons are recognised by a space in their names, which sets them apart from other
        // buttons.
        var keys = game.Game.Scenes.All<Button>().Where(key => key.GameObject.Name.Contains(' ')).ToArray();
        Assert.Equal(6, keys.Length);
        game.Tap(keys.First(key => key.GameObject.Name != "the right shape").GameObject.Name);
        game.Wait(1);
        // All shapes were replaced by new ones.
        Assert.All(keys, key => Assert.False(key.IsAlive));
        Assert.False(hasPassed);
        game.Tap("the right shape");
        game.Wait(1);
        Assert.True(hasPassed);

        async Task Ask() => hasPassed = await game.Game.Services.Get<Screens>().Ask(new ShapesGate());
    }
}
