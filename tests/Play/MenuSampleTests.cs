using Pawnhollow.Content;

namespace Pawnhollow.Tests;

public sealed class MenuSampleTests : IDisposable
{
    private readonly TestGame game = new();

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(720, 1280)]
    [InlineData(2560, 1080)]
    public void The_menu_opens_and_closes_in_every_way_while_the_game_rests(int width, int height)
    {
        game.Game.Display.Resize(width, height);
        game.Load(new MenuSample());
        Action[] ways =
        [
            () => game.Tap("go on"), () => game.Tap("Play/Menu/menu"), () => game.Press(Key.Escape),
            () => game.Tap(new System.Numerics.Vector2(20, height - 20)),
        ];
        foreach (var close in ways)
        {
            game.Tap("menu");
            game.Wait(0.5);
            Assert.Equal(0, game.Game.Clock.Scale);
            Assert.NotNull(game.Game.Input.Find("leave"));
            close();
            game.Until(() => game.Game.Input.Find("leave") is null, 1);
            Assert.Equal(1, game.Game.Clock.Scale);
        }
        game.Tap("menu");
        game.Wait(0.5);
        game.Save($"menu-{width}x{height}");
    }
}
