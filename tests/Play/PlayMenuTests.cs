using System.Numerics;
using Pawnhollow.Content;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

public sealed class PlayMenuTests
{
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(720, 1280)]
    public void Menu_pauses_game_until_it_is_closed_in_any_way(int width, int height)
    {
        using var game = new TestGame(AllContent.Install);
        game.Game.Display.Resize(width, height);
        game.Load("BeachChapter");
        game.Wait(1);
        var audio = game.Game.Services.Get<AudioSystem>();
        Action[] ways =
        [
            () => game.Tap("go on"), () => game.Tap("menu"), () => game.Press(Key.Escape),
            () => game.Tap(new Vector2(20, height - 20)),
        ];
        foreach (var close in ways)
        {
            // A quick second tap on the same button would not count.
            game.Wait(0.4);
            game.Tap("menu");
            game.Wait(0.5);
            Assert.Equal((true, 0.4f), (game.Game.Clock.IsPaused, audio.ContextFactor));
            close();
            game.Until(() => game.Game.Input.Find("home") is null, 1);
            Assert.Equal((false, 1f), (game.Game.Clock.IsPaused, audio.ContextFactor));
        }
        game.Press(Key.Escape);
        game.Wait(0.5);
        game.SavePicture($"menu-{width}x{height}");
        game.ExpectNoFailures();
    }

    /// <summary>Two fingers, or a quick one, tap both buttons while the controls still fade.</summary>
    [Theory]
    [InlineData("map", "menu")]
    [InlineData("map", "bag")]
    [InlineData("bag", "menu")]
    [InlineData("bag", "map")]
    [InlineData("menu", "map")]
    public void Only_one_screen_opens_if_two_buttons_are_tapped(string first, string second)
    {
        using var child = new BeachPlayer();
        var game = child.Game;
        var place = game.Game.Input.Find(second)!.Value;
        game.Tap(first);
        game.Tap(place);
        game.Wait(1);
        game.SavePicture($"one-{first.Split('/')[^1]}-{second.Split('/')[^1]}");
        child.ReturnToChapter();
        game.Wait(1);
        Assert.All(["map", "bag", "menu"], button => Assert.NotNull(game.Game.Input.Find(button)));
        child.Step("9,16");
        game.ExpectNoFailures();
    }
}
