namespace Pawnhollow.Tests;

public sealed class BrowserDialogTests
{
    [Fact]
    public void BrowserDialog_opens_page_and_waits_for_confirmation()
    {
        using var languages = new TestLanguages("ok=Done", "");
        var (game, opened) = (languages.Game, new List<string>());
        game.Game.Browser.Opener = address =>
        {
            opened.Add(address);
            return true;
        };
        game.Game.Services.Bind<Screens>();
        game.Game.Services.Bind<BuildEnv>();
        game.Game.Services.Bind<DebugLogAnalytics>().As<IAnalytics>();
        game.Add(new GameObject("Meadow"));
        BrowserDialogResult? answer = null;
        game.RunOnMainThread(() => _ = Ask());
        game.Wait(2);
        Assert.Equal(["https://family.test/help"], opened);
        Assert.Null(answer);
        game.Tap("ok");
        game.Wait(1);
        Assert.Equal(BrowserDialogResult.ClosedByUser, answer);

        async Task Ask() => answer = await game.Game.Services.Get<Screens>().Ask(new BrowserDialog("https://family.test/help"));
    }
}
