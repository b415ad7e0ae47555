/*
 * Checks the addresses that come into the game and go out of it. Links arrive through
 * SingleInstance, which a second start uses to call the running game, and are observed through the
 * events of DeepLinks. Pages go out through Browser, whose Opener is replaced so that the tests
 * count or record calls and no browser starts.
 */
namespace Pawnhollow.Tests;

public sealed class LinkTests
{
    [Fact]
    public void Second_instance_passes_deep_link_to_running_game()
    {
        using var game = new TestGame();
        // The folder identifies the running game, so a call for another folder finds nobody and
        // returns false.
        Assert.False(SingleInstance.Call(game.Folder + "-other", null));
        var calls = 0;
        List<string> links = [];
        game.Game.DeepLinks.Called += () => calls++;
        game.Game.DeepLinks.Opened += links.Add;
        using var others = new SingleInstance(game.Game);
        // All four calls raise Called, but only the two with the game's own scheme raise Opened.
        foreach (var said in new[] { "pawnhollow://login?code=ø", null, "--services=evil.json", "pawnhollow://play" })
        {
            var before = calls;
            Assert.True(SingleInstance.Call(game.Folder + Path.DirectorySeparatorChar, said));
            // The call arrives from outside the game loop, so each one is awaited before the next
            // is sent.
            game.WaitForExternal(() => calls > before);
        }
        Assert.Equal(["pawnhollow://login?code=ø", "pawnhollow://play"], links);
    }

    [Fact]
    public void Browser_opens_only_web_pages_and_mail_addresses()
    {
        using var game = new TestGame();
        List<string> opened = [];
        game.Game.Browser.Opener = address =>
        {
            opened.Add(address);
            return true;
        };
        Assert.Equal([true, true, false, false],
            new[] { "https://pawnhollow.test/", "mailto:help@pawnhollow.test", "foxes://play", "file:///etc/passwd" }
                .Select(address => game.RunToEnd(() => game.Game.Browser.Open(address))));
        Assert.Equal(["https://pawnhollow.test/", "mailto:help@pawnhollow.test"], opened);
    }

    /// <summary>The browser opens slowly and the game shows no progress meanwhile, so users click again.</summary>
    [Fact]
    public void Double_click_opens_web_page_only_once()
    {
        using var game = new TestGame();
        var opened = 0;
        game.Game.Browser.Opener = _ => ++opened > 0;
        // Pauses count from the previous round. The click after 0.3 seconds opens nothing but
        // still returns true.
        foreach (var (pause, expected) in new[] { (0.0, 1), (0.3, 1), (2, 2) })
        {
            game.Wait(pause);
            Assert.True(game.RunToEnd(() => game.Game.Browser.Open("https://pawnhollow.test/help")));
            Assert.Equal(expected, opened);
        }
    }
}
