using Pawnhollow.Family;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>What those have who test the family's game, and nobody else, whatever links say.</summary>
public sealed class TesterTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Theory]
    [InlineData("pawnhollow://play?QA=true", true, "")]
    [InlineData("pawnhollow://play?qa=1&x=2", true, "")]
    [InlineData("pawnhollow://play?QA", false, "")]
    [InlineData("pawnhollow://play?x=QA%3Dtrue&y=send-diagnostics&z=DeleteDeviceSecret%3D1", false, "")]
    [InlineData("pawnhollow://play?send-diagnostics", false, "send_diagnostics_message")]
    [InlineData("pawnhollow://play?Send-Diagnostics=now&QA=", true, "send_diagnostics_message")]
    [InlineData("pawnhollow://play?deletedevicesecret=x", false, "gone")]
    public void ALinkIsObeyedOnlyForTesters(string link, bool isShown, string happens)
    {
        foreach (var isTester in new[] { false, true })
        {
            using var computer = new FamilyComputer(fixture.Services);
            computer.BeginToPlay();
            if (isTester) computer.Arguments = ["--tester"];
            computer.Restart();
            computer.WaitForScene("Title");
            var (scenes, kept) = (computer.Game.Game.Scenes, computer.Services.Get<KeptLogin>());
            Assert.NotEqual("", kept.Data.DeviceSecret);
            computer.Game.Game.Links.Open(link);
            if (isTester && happens == "gone") computer.Await(() => computer.Game.Game.WantsToQuit, "the end of the game");
            else computer.Game.Wait(1);
            Assert.Equal(isTester && isShown, scenes.Home.All<QAGUI>().Any(gui => gui.Active));
            Assert.Equal(isTester && happens == "send_diagnostics_message", computer.Services.Get<Screens>().Open.OfType<Question>().Any());
            Assert.Equal(isTester && happens == "gone", kept.Data.DeviceSecret.Length == 0);
            computer.Game.ExpectNoFailures();
        }
    }

    [Fact]
    public void ATesterPlaysAsIfNoOtherGameWereHereAndLetsThemAllForgetTheirAccounts()
    {
        using var other = new FamilyComputer(fixture.Services);
        other.LogIn("Eva Lind");
        using var computer = new FamilyComputer(fixture.Services);
        computer.WaitForBloom();
        (computer.Accounts, computer.Arguments) = (other.Accounts, ["--tester", "pawnhollow://play?Bypass-SLS=True"]);
        computer.Restart();
        computer.WaitForScene("Title", nameof(IslandsOverview), nameof(FamilyIntro));
        computer.WaitForBloom();
        Assert.Equal("parent-eva", Assert.Single(Known()).Uuid);

        computer.Arguments = ["--tester", "pawnhollow://play?bypass-sls=true&deleteSharedLoginData="];
        computer.Restart();
        computer.WaitFor("ok");
        Assert.Empty(Known());
        computer.Tap("ok");
        Assert.True(computer.Game.Game.WantsToQuit);

        IEnumerable<SharedLoginUser> Known() => computer.Services.Get<ISharedLoginStorage>().Read().All;
    }

    /// <summary>Only as long as it is a tester who starts the game.</summary>
    [Fact]
    public void ATesterChoosesTheWorldOfTheNextStart()
    {
        using var computer = new FamilyComputer(fixture.Services) { Arguments = ["--tester"] };
        computer.Restart();
        computer.WaitForBloom();
        computer.Tap("testers");
        computer.Tap("Start");
        computer.Game.Save("tester-start");
        computer.Tap("world");
        computer.Tap("stub");
        computer.Restart();
        Assert.True(computer.Services.Get<BackendSettings>().IsOffline);
        Assert.Equal("example subtitle line 2", VTTParser.LoadText(computer.Game.Play(() => computer.Services.Get<StreamSubtitles>().LoadSubtitles("", "en")))[1].Text);
        computer.Arguments = [];
        computer.Restart();
        Assert.Equal("qa", computer.Services.Get<BackendSettings>().Name);
    }

    [Fact]
    public void TheDrawerAndTheWordsOverEverythingTellOfTheFamily()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.LogIn("Eva Lind");
        computer.Arguments = ["--tester", "pawnhollow://play?QA=true&send-diagnostics"];
        computer.Restart();
        // The start waits for the answer.
        computer.Tap("cancel");
        computer.WaitForScene("IslandsOverview");
        var text = Assert.Single(computer.Game.Game.Scenes.Home.All<QAGUI>()).Text;
        Assert.StartsWith(" uuid: parent-eva\n username: eva.lind\n Session Token:\n- Issued At: ", text);
        Assert.EndsWith("\n identifier: com.pawnhollow.game version: 0.1.0 (0)\n backend: qa", text);
        computer.Game.Wait(2);
        computer.Game.Save("tester-overlay");

        computer.Tap("testers");
        computer.Tap("Family");
        computer.Game.Save("tester-family");
        // Other games are told to show it too.
        Assert.EndsWith("&QA=true", Link());
        computer.Tap("overlay");
        Assert.DoesNotContain("QA", Link());
        computer.Tap("Remote");
        computer.Game.Play(() => computer.Services.Get<SplitToolService>().FetchData());
        Look("mobile.kids.launchpad_seasonality");
        computer.Game.Save("tester-remote");
        Assert.DoesNotContain(Labels(), label => label == "No value found");
        Look("nothing.at.all");
        Assert.Contains("No value found", Labels());
        computer.Tap("custom key");
        computer.Game.Game.Input.Type("nothing.at.all");
        computer.Tap("custom value");
        computer.Game.Game.Input.Type("a crab");
        computer.Tap("set value");
        Look("nothing.at.all");
        Assert.Contains("a crab", Labels());
        computer.Game.ExpectNoFailures();

        string Link() => computer.Services.Get<AppSwitch>().MakeLink(new AppItem("letterbrook"));

        void Look(string key)
        {
            computer.Tap("key");
            computer.Game.Do(() => computer.Game.Game.Scenes.All<SplitToolMenu>().Single().Thing.AllBelow<TextField>().First(field => field.Thing.Name == "key").Select());
            computer.Game.Game.Input.Type(key);
            computer.Tap("get value");
        }

        IEnumerable<string> Labels() => computer.Game.Game.Scenes.All<SplitToolMenu>().SelectMany(menu => menu.Thing.AllBelow<Label>()).Select(label => label.Text);
    }
}
