using Pawnhollow.Family;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>Tools for testers, which other users must not reach, whatever a link contains.</summary>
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
    public void Debug_parameters_in_links_work_only_for_testers(string link, bool isShown, string happens)
    {
        foreach (var isTester in new[] { false, true })
        {
            using var device = new FamilyTestDevice(fixture.Services);
            device.BeginToPlay();
            if (isTester) device.Arguments = ["--tester"];
            device.Restart();
            device.WaitForScene("Title");
            var (scenes, store) = (device.Game.Game.Scenes, device.Services.Get<LoginStore>());
            Assert.NotEqual("", store.Data.DeviceSecret);
            device.Game.Game.DeepLinks.Open(link);
            if (isTester && happens == "gone") device.WaitUntil(() => device.Game.Game.WantsToQuit, "the end of the game");
            else device.Game.Wait(1);
            Assert.Equal(isTester && isShown, scenes.PersistentScene.All<QAGUI>().Any(gui => gui.Active));
            Assert.Equal(isTester && happens == "send_diagnostics_message", device.Services.Get<Screens>().Open.OfType<Question>().Any());
            Assert.Equal(isTester && happens == "gone", store.Data.DeviceSecret.Length == 0);
            device.Game.ExpectNoFailures();
        }
    }

    [Fact]
    public void Tester_can_bypass_and_delete_shared_logins()
    {
        using var other = new FamilyTestDevice(fixture.Services);
        other.LogIn("Eva Lind");
        using var device = new FamilyTestDevice(fixture.Services);
        device.WaitUntilLoaded();
        (device.Accounts, device.Arguments) = (other.Accounts, ["--tester", "pawnhollow://play?Bypass-SLS=True"]);
        device.Restart();
        device.WaitForScene("Title", nameof(IslandsOverview), nameof(FamilyIntro));
        device.WaitUntilLoaded();
        Assert.Equal("parent-eva", Assert.Single(Known()).Uuid);

        device.Arguments = ["--tester", "pawnhollow://play?bypass-sls=true&deleteSharedLoginData="];
        device.Restart();
        device.WaitFor("ok");
        Assert.Empty(Known());
        device.Tap("ok");
        Assert.True(device.Game.Game.WantsToQuit);

        IEnumerable<SharedLoginUser> Known() => device.Services.Get<ISharedLoginStorage>().Read().All;
    }

    /// <summary>Without the tester option, the next start ignores the choice.</summary>
    [Fact]
    public void Tester_selects_server_environment_of_next_start()
    {
        using var device = new FamilyTestDevice(fixture.Services) { Arguments = ["--tester"] };
        device.Restart();
        device.WaitUntilLoaded();
        device.Tap("testers");
        device.Tap("Start");
        device.Game.SavePicture("tester-start");
        device.Tap("world");
        device.Tap("stub");
        device.Restart();
        Assert.True(device.Services.Get<BackendSettings>().IsOffline);
        Assert.Equal("example subtitle line 2",
            VTTParser.LoadText(device.Game.RunToEnd(() => device.Services.Get<StreamSubtitles>().LoadSubtitles("", "en")))[1].Text);
        device.Arguments = [];
        device.Restart();
        Assert.Equal("qa", device.Services.Get<BackendSettings>().Name);
    }

    [Fact]
    public void Clearing_local_data_forgets_launches_and_accounts()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        device.Restart();
        device.WaitForScene(nameof(IslandsOverview));
        var store = device.Services.Get<LoginStore>();
        Assert.Equal(1, store.Data.StartCount);
        device.Game.RunOnMainThread(() => device.Services.Create<LocalData>().ClearAndRestart());
        device.WaitForScene(nameof(FamilyIntro));
        device.WaitUntilLoaded();
        Assert.Equal((0, 0), (store.Data.StartCount, store.Data.Declined.Count));
    }

    [Fact]
    public void Debug_menu_and_overlay_show_family_data()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        device.Arguments = ["--tester", "pawnhollow://play?QA=true&send-diagnostics"];
        device.Restart();
        // The start waits until the dialog is closed.
        device.Tap("cancel");
        device.WaitForScene("IslandsOverview");
        var overlay = Assert.Single(device.Game.Game.Scenes.PersistentScene.All<QAGUI>());
        var text = overlay.Text;
        Assert.StartsWith(" uuid: parent-eva\n username: eva.lind\n Session Token:\n- Issued At: ", text);
        Assert.EndsWith("\n identifier: com.pawnhollow.game version: 0.1.0 (0)\n backend: qa", text);
        Assert.Equal(device.Services.Get<AccountOverview>().Describe(), overlay.Profiles);
        device.Game.Wait(2);
        device.Game.SavePicture("tester-overlay");

        device.Tap("testers");
        device.Tap("Family");
        device.Game.SavePicture("tester-family");
        // Links to other games pass the setting on.
        Assert.EndsWith("&QA=true", Link());
        device.Tap("overlay");
        Assert.DoesNotContain("QA", Link());
        device.Tap("Remote");
        device.Game.RunToEnd(() => device.Services.Get<SplitToolService>().FetchData());
        Look("mobile.kids.launchpad_seasonality");
        device.Game.SavePicture("tester-remote");
        Assert.DoesNotContain(Labels(), label => label == "No value found");
        Look("nothing.at.all");
        Assert.Contains("No value found", Labels());
        device.Tap("custom key");
        device.Game.Game.Input.Type("nothing.at.all");
        device.Tap("custom value");
        device.Game.Game.Input.Type("a crab");
        device.Tap("set value");
        Look("nothing.at.all");
        Assert.Contains("a crab", Labels());
        device.Game.ExpectNoFailures();

        string Link() => device.Services.Get<AppSwitch>().MakeLink(new AppItem("letterbrook"));

        void Look(string key)
        {
            device.Tap("key");
            device.Game.RunOnMainThread(() => device.Game.Game.Scenes.All<SplitToolMenu>().Single().GameObject.AllBelow<TextField>()
                .First(field => field.GameObject.Name == "key").Select());
            device.Game.Game.Input.Type(key);
            device.Tap("get value");
        }

        IEnumerable<string> Labels() => device.Game.Game.Scenes.All<SplitToolMenu>().SelectMany(menu => menu.GameObject.AllBelow<Label>())
            .Select(label => label.Text);
    }
}
