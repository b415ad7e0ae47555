using System.Diagnostics;
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Family;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>The ways from this game to the others of the family.</summary>
public sealed class AppSwitchTests : IDisposable
{
    private readonly FamilyComputer computer = new(pages: new ServiceAddresses
    {
        Family = new FamilyAddresses { Pages = new FamilyPages { Store = "https://games.example/store" } },
    });

    private readonly List<ProcessStartInfo> started = [];

    public void Dispose() => computer.Dispose();

    [Fact]
    public void AnInstalledGameOpensWithALinkThatTellsWhoComes()
    {
        Install("letterbrook", Environment.ProcessPath!, "--data=a folder", null);
        computer.BeginToPlay();
        ShowHub();
        var child = computer.Children.Current!;
        computer.Game.Press(Engine.Key.Right);
        computer.Game.Wait(1);
        computer.Game.Save("launchpad-4-here");
        // On top, a second touch opens it.
        computer.Tap("place letterbrook/ground");
        // It takes a moment to come, and nobody opens it twice meanwhile.
        computer.Tap("place letterbrook/ground");
        var start = Assert.Single(started);
        Assert.Equal((Environment.ProcessPath, false), (start.FileName, start.UseShellExecute));
        Assert.Equal(["--data=a folder", $"letterbrook://?referrerApp=com.pawnhollow.game&userId=UserStub&referrerProfile={child.Id}"], start.ArgumentList);
        // One that does not start is no riddle.
        computer.Game.Wait(3);
        computer.Services.Get<FamilyPrograms>().Starter = _ => false;
        computer.Tap("place letterbrook/ground");
        computer.Tap("Pebblecap.Ok");
        computer.Game.ExpectNoFailures();
    }

    /// <summary>Nothing in a link can be taken for more than it is.</summary>
    [Theory]
    [InlineData("letterbrook://", "", "letterbrook://?")]
    [InlineData("letterbrook://", "words", "letterbrook://words/?")]
    [InlineData("letterbrook://", "words/", "letterbrook://words/?")]
    [InlineData("letterbrook://", " ", "letterbrook://?")]
    [InlineData("letterbrook://play", "words", "letterbrook://play?")]
    public void ALinkKeepsWhatTheCallerSays(string deepLink, string path, string expected)
    {
        var link = computer.Services.Get<AppSwitch>().MakeLink(new AppItem("letterbrook") { DeepLink = deepLink, Path = path },
            new Dictionary<string, string> { ["word"] = "a&b=c d", ["referrerApp"] = "somebody" });
        Assert.Equal($"{expected}word=a%26b%3Dc%20d&referrerApp=somebody", link);
    }

    /// <summary>A real program, which writes down what it was given.</summary>
    [Fact]
    public void AProgramGetsTheLinkAsOneArgument()
    {
        if (OperatingSystem.IsWindows()) return;
        var file = Path.Combine(computer.Accounts, "told");
        Directory.CreateDirectory(computer.Accounts);
        const string Link = "letterbrook://?a=$(id)&b='; x";
        var program = new FamilyProgram { Program = "/bin/sh", Arguments = ["-c", "printf %s \"$2\" > \"$1.new\" && mv \"$1.new\" \"$1\"", "sh", file] };
        Assert.True(computer.Services.Get<FamilyPrograms>().Open(program, Link));
        computer.Await(() => File.Exists(file), "a file");
        Assert.Equal(Link, File.ReadAllText(file));
        Assert.False(computer.Services.Get<FamilyPrograms>().Open(new FamilyProgram { Program = "/tmp" }, Link));
    }

    [Fact]
    public void AGameThatHasArrivedTurnsItsGoldIntoAFlower()
    {
        computer.BeginToPlay();
        computer.Game.Load(nameof(Launchpad));
        computer.Game.Press(Engine.Key.Right);
        computer.Game.Wait(2);
        computer.Tap("download");
        computer.WaitFor("forget");
        computer.Game.Press(Engine.Key.Escape);
        computer.Game.Wait(1);
        Assert.Empty(started);
        computer.Game.Do(() => computer.Game.Game.SetFocused(false));
        Install("letterbrook", Environment.ProcessPath!);
        computer.Game.Do(() => computer.Game.Game.SetFocused(true));
        computer.Game.Wait(0.3);
        computer.Game.Save("launchpad-2-turns");
        computer.Game.Wait(0.5);
        computer.Tap("play");
        computer.Game.Wait(1);
        Assert.Equal("letterbrook://", Assert.Single(started).ArgumentList.Single()[..14]);
        Assert.Equal(nameof(Launchpad), computer.Scene);
    }

    /// <summary>Nothing is offered to a parent that ends with a riddle.</summary>
    [Fact]
    public void WithoutAPageForItAGameOfferedByNobodyCanOnlyBeLookedAt()
    {
        using var alone = new FamilyComputer();
        alone.WaitForBloom();
        Assert.Null(alone.Game.Game.Input.Find("privacy"));
        alone.BeginToPlay();
        alone.Game.Load(nameof(Launchpad));
        alone.Game.Press(Engine.Key.Right);
        alone.Game.Wait(2);
        Assert.Null(alone.Game.Game.Input.Find("download"));
        alone.Tap("learn more");
        alone.Game.Wait(2);
        alone.Game.Save("launchpad-3-no-page");
        Assert.Null(alone.Game.Game.Input.Find("download"));
        alone.Game.ExpectNoFailures();
    }

    [Fact]
    public void AGameWithoutANameIsAnotherGame()
    {
        var app = new LaunchpadAppItem("newcomer", TivoroAppType.Letterbrook) { LearnMoreButtonColor = default, AgeSpan = "" };
        Assert.Equal("Another game", app.GetDisplayName(computer.Services.Get<Localisation.Texts>()));
        computer.Game.ExpectNoFailures();
    }

    /// <summary>What is not a list of programs, or names one that is gone, means that no game is here.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("[1]")]
    [InlineData("{\"letterbrook\": 7}")]
    [InlineData("{\"letterbrook\": null}")]
    [InlineData("{\"letterbrook\": {\"program\": \"/gone/away\"}}")]
    [InlineData("{\"letterbrook\": {\"program\": \"/tmp\"}}")]
    public void ABrokenListMeansThatNoGameIsHere(string list)
    {
        Write(list);
        Assert.Null(computer.Services.Get<FamilyPrograms>().Find(new AppItem("letterbrook")));
    }

    [Fact]
    public void TheDoorOfABoardLeadsToThePlanetAndTheArrowBack()
    {
        computer.BeginToPlay();
        computer.Game.Load("BeachChapter");
        computer.Tap("menu");
        // A family that has just come gets to know this game first.
        Assert.True(computer.Game.Game.Scenes.All<Button>().Single(button => button.Thing.Name == "leave").Locked);
        computer.Game.Save("launchpad-menu-first");
        computer.Tap("menu");
        computer.Game.Wait(1);
        ShowHub();
        computer.Game.Save("launchpad-4");
        computer.Game.Press(Engine.Key.Left);
        computer.Game.Wait(1);
        computer.Game.Save("launchpad-4-not-here");
        computer.Tap("install");
        computer.WaitFor("forget");
        computer.Game.Press(Engine.Key.Escape);
        computer.Game.Wait(1);
        computer.Tap("back");
        computer.WaitForScene("BeachChapter");
        computer.Game.ExpectNoFailures();
    }

    private void ShowHub()
    {
        if (computer.Scene == "OpeningFilm") computer.Game.Load("BeachChapter");
        computer.Services.Get<KeptLogin>().Data.StartCount = new LaunchSettings().StartsBeforeShowingAppsHub + 1;
        computer.Game.Wait(1);
        computer.Tap("menu");
        computer.Game.Wait(0.5);
        computer.Game.Save("launchpad-menu");
        computer.Tap("leave");
        computer.Tap("leave");
        computer.WaitForScene(nameof(AppsHub));
        computer.Game.Wait(0.5);
    }

    private void Install(string game, string program, params string?[] arguments)
    {
        Write(FieldJsonSerializer.Plain.Serialize(new Dictionary<string, FamilyProgram> { [game] = new() { Program = program, Arguments = [.. arguments] } }));
        computer.Services.Get<FamilyPrograms>().Starter = start =>
        {
            started.Add(start);
            return true;
        };
    }

    private void Write(string list)
    {
        Directory.CreateDirectory(computer.Accounts);
        File.WriteAllText(Path.Combine(computer.Accounts, FamilyPrograms.FileName), list);
    }
}
