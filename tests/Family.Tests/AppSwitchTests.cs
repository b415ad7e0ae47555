using System.Diagnostics;
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>Starting the publisher's other games from this one.</summary>
public sealed class AppSwitchTests : IDisposable
{
    private readonly FamilyTestDevice device = new(pages: new ServiceAddresses
    {
        Family = new FamilyAddresses { Pages = new FamilyPages { Store = "https://games.example/store" } },
    });

    private readonly List<ProcessStartInfo> started = [];

    public void Dispose() => device.Dispose();

    [Fact]
    public void AppSwitch_opens_installed_game_once_with_profile_link()
    {
        Install("letterbrook", Environment.ProcessPath!, "--data=a folder", null);
        device.BeginToPlay();
        OpenHub();
        var child = device.Children.Current!;
        device.Game.Press(Engine.Key.Right);
        device.Game.Wait(1);
        device.Game.SavePicture("launchpad-4-here");
        // The island is selected already, so a tap opens its game.
        device.Tap("place letterbrook/ground");
        // The game takes a moment to start. Another tap must not start it twice.
        device.Tap("place letterbrook/ground");
        var start = Assert.Single(started);
        Assert.Equal((Environment.ProcessPath, false), (start.FileName, start.UseShellExecute));
        Assert.Equal(["--data=a folder", $"letterbrook://?referrerApp=com.pawnhollow.game&userId=UserStub&referrerProfile={child.Id}"], start.ArgumentList);
        // If a game does not start, the player is told.
        device.Game.Wait(3);
        device.Services.Get<FamilyPrograms>().Starter = _ => false;
        device.Tap("place letterbrook/ground");
        device.Tap("Pebblecap.Ok");
        device.Game.ExpectNoFailures();
    }

    [Theory]
    [InlineData("letterbrook://", "", "letterbrook://?")]
    [InlineData("letterbrook://", "words", "letterbrook://words/?")]
    [InlineData("letterbrook://", "words/", "letterbrook://words/?")]
    [InlineData("letterbrook://", " ", "letterbrook://?")]
    [InlineData("letterbrook://play", "words", "letterbrook://play?")]
    public void AppSwitch_link_keeps_and_escapes_callers_parameters(string deepLink, string path, string expected)
    {
        var link = device.Services.Get<AppSwitch>().MakeLink(new AppItem("letterbrook") { DeepLink = deepLink, Path = path },
            new Dictionary<string, string> { ["word"] = "a&b=c d", ["referrerApp"] = "somebody" });
        Assert.Equal($"{expected}word=a%26b%3Dc%20d&referrerApp=somebody", link);
    }

    /// <summary>Starts a real program, which writes its argument to a file.</summary>
    [Fact]
    public void FamilyPrograms_passes_link_as_single_argument()
    {
        if (OperatingSystem.IsWindows()) return;
        var file = Path.Combine(device.Accounts, "told");
        Directory.CreateDirectory(device.Accounts);
        const string Link = "letterbrook://?a=$(id)&b='; x";
        var program = new FamilyProgram { Program = "/bin/sh", Arguments = ["-c", "printf %s \"$2\" > \"$1.new\" && mv \"$1.new\" \"$1\"", "sh", file] };
        Assert.True(device.Services.Get<FamilyPrograms>().Open(program, Link));
        device.WaitUntil(() => File.Exists(file), "a file");
        Assert.Equal(Link, File.ReadAllText(file));
        Assert.False(device.Services.Get<FamilyPrograms>().Open(new FamilyProgram { Program = "/tmp" }, Link));
    }

    [Fact]
    public void Launchpad_shows_play_button_after_game_is_installed()
    {
        device.BeginToPlay();
        device.Game.Load(nameof(Launchpad));
        device.Game.Press(Engine.Key.Right);
        device.Game.Wait(2);
        device.Tap("download");
        device.WaitFor("forget");
        device.Game.Press(Engine.Key.Escape);
        device.Game.Wait(1);
        Assert.Empty(started);
        device.Game.RunOnMainThread(() => device.Game.Game.SetFocused(false));
        Install("letterbrook", Environment.ProcessPath!);
        device.Game.RunOnMainThread(() => device.Game.Game.SetFocused(true));
        device.Game.Wait(0.3);
        device.Game.SavePicture("launchpad-2-turns");
        device.Game.Wait(0.5);
        device.Tap("play");
        device.Game.Wait(1);
        Assert.Equal("letterbrook://", Assert.Single(started).ArgumentList.Single()[..14]);
        Assert.Equal(nameof(Launchpad), device.Scene);
    }

    /// <summary>One finger pushes the islands while another taps the book, so the drawer opens and the next island comes.</summary>
    [Fact]
    public void Drawer_opens_its_own_game_after_islands_have_moved()
    {
        Install("letterbrook", Environment.ProcessPath!);
        device.BeginToPlay();
        device.Game.Load(nameof(Launchpad));
        device.Game.Wait(2);
        var (input, book) = (device.Game.Game.Input, device.Game.Game.Input.Find("learn more")!.Value);
        input.Press(new(810, 600), 1);
        foreach (var x in (int[])[798, 780])
        {
            input.Move(new(x, 600), 1);
            device.Game.Step();
        }
        input.Press(book, 2);
        device.Game.Step();
        input.Release(book, 2);
        device.Game.Wait(2);
        Assert.Equal("letterbrook", device.Game.Game.Scenes.All<LaunchpadAppReel>().Single().ClosestApp.Id);
        device.Tap("play");
        device.WaitForScene("OpeningFilm");
        Assert.Empty(started);
    }

    /// <summary>There must be no button that leads nowhere.</summary>
    [Fact]
    public void Launchpad_shows_no_download_without_store_page()
    {
        using var alone = new FamilyTestDevice();
        alone.WaitUntilLoaded();
        Assert.Null(alone.Game.Game.Input.Find("privacy"));
        alone.BeginToPlay();
        alone.Game.Load(nameof(Launchpad));
        alone.Game.Press(Engine.Key.Right);
        alone.Game.Wait(2);
        Assert.Null(alone.Game.Game.Input.Find("download"));
        alone.Tap("learn more");
        alone.Game.Wait(2);
        alone.Game.SavePicture("launchpad-3-no-page");
        Assert.Null(alone.Game.Game.Input.Find("download"));
        alone.Game.ExpectNoFailures();
    }

    [Fact]
    public void LaunchpadAppItem_without_name_gets_default_name()
    {
        var app = new LaunchpadAppItem("newcomer", TivoroAppType.Letterbrook) { LearnMoreButtonColor = default, AgeSpan = "" };
        Assert.Equal("Another game", app.GetDisplayName(device.Services.Get<Localisation.Texts>()));
        device.Game.ExpectNoFailures();
    }

    [Theory]
    [InlineData("")]
    [InlineData("[1]")]
    [InlineData("{\"letterbrook\": 7}")]
    [InlineData("{\"letterbrook\": null}")]
    [InlineData("{\"letterbrook\": {\"program\": \"/gone/away\"}}")]
    [InlineData("{\"letterbrook\": {\"program\": \"/tmp\"}}")]
    public void FamilyPrograms_finds_no_game_in_invalid_list(string list)
    {
        Write(list);
        Assert.Null(device.Services.Get<FamilyPrograms>().Find(new AppItem("letterbrook")));
    }

    [Fact]
    public void Board_menu_opens_hub_and_back_returns_to_chapter()
    {
        device.BeginToPlay();
        device.Game.Load("BeachChapter");
        device.Tap("menu");
        // A new family should get to know this game first.
        Assert.True(device.Game.Game.Scenes.All<Button>().Single(button => button.GameObject.Name == "leave").Locked);
        device.Game.SavePicture("launchpad-menu-first");
        device.Tap("menu");
        device.Game.Wait(1);
        OpenHub();
        device.Game.SavePicture("launchpad-4");
        device.Game.Press(Engine.Key.Left);
        device.Game.Wait(1);
        device.Game.SavePicture("launchpad-4-not-here");
        device.Tap("install");
        device.WaitFor("forget");
        device.Game.Press(Engine.Key.Escape);
        device.Game.Wait(1);
        device.Tap("back");
        device.WaitForScene("BeachChapter");
        device.Game.ExpectNoFailures();
    }

    private void OpenHub()
    {
        if (device.Scene == "OpeningFilm") device.Game.Load("BeachChapter");
        device.Services.Get<LoginStore>().Data.StartCount = new LaunchSettings().StartsBeforeShowingAppsHub + 1;
        device.Game.Wait(1);
        device.Tap("menu");
        device.Game.Wait(0.5);
        device.Game.SavePicture("launchpad-menu");
        device.Tap("leave");
        device.Tap("leave");
        device.WaitForScene(nameof(AppsHub));
        device.Game.Wait(0.5);
    }

    private void Install(string game, string program, params string?[] arguments)
    {
        Write(FieldJsonSerializer.Untyped.Serialize(
            new Dictionary<string, FamilyProgram> { [game] = new() { Program = program, Arguments = [.. arguments] } }));
        device.Services.Get<FamilyPrograms>().Starter = start =>
        {
            started.Add(start);
            return true;
        };
    }

    private void Write(string list)
    {
        Directory.CreateDirectory(device.Accounts);
        File.WriteAllText(Path.Combine(device.Accounts, FamilyPrograms.FileName), list);
    }
}
