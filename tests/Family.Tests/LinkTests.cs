using Pawnhollow.Engine;
using Pawnhollow.Family;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Links come from outside. They can choose among those who are here, and nothing else.</summary>
public sealed class LinkTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Fact]
    public void ALinkChoosesAmongThoseWhoAreHereAndAsksBeforeItChangesTheAccount()
    {
        using var other = new FamilyComputer(fixture.Services);
        other.LogIn("Eva Lind");

        using var computer = new FamilyComputer(fixture.Services);
        computer.BeginToPlay();
        var nameless = computer.Login.CurrentUserId;
        computer.Arguments = ["pawnhollow://play?userId=somebody-else&referrerProfile=..%2F..&testDomain=stub&deleteSharedLoginData=true"];
        computer.Restart();
        computer.WaitForScene("Title");
        Assert.Equal((nameless, false), (computer.Login.CurrentUserId, computer.Services.Get<BackendSettings>().IsOffline));

        computer.Accounts = other.Accounts;
        computer.Arguments = ["pawnhollow://play?referrerApp=letterbrook&userId=parent-eva&referrerProfile=child-emil"];
        computer.Restart();
        computer.Tap("cancel");
        // Who has said no is not greeted with the same account again, and plays on.
        computer.WaitForScene("OpeningFilm", "BeachChapter");
        Assert.Equal(nameless, computer.Login.CurrentUserId);
        computer.Restart();
        computer.Tap("ok");
        // It has said in the other game that it wants to play here.
        computer.WaitForScene("OpeningFilm", "BeachChapter");
        Assert.Equal(("parent-eva", "child-emil"), (computer.Login.CurrentUserId, computer.Children.Current!.Id));
    }

    /// <summary>Else it would play in the world of whoever was here last.</summary>
    [Theory]
    [InlineData(LocalServices.Trouble.Down)]
    [InlineData(LocalServices.Trouble.Slow)]
    public void WhoeverIsSentHereByNamePlaysWhateverTheServersDo(LocalServices.Trouble trouble)
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.LogIn("Eva Lind");
        computer.LetPlay("child-nora");
        (computer.Arguments, computer.IsInHurry) = (["pawnhollow://play?referrerApp=letterbrook&userId=parent-eva&referrerProfile=child-emil"], true);
        fixture.Services.Switches.Trouble = trouble;
        computer.Restart();
        computer.WaitForScene("OpeningFilm", "BeachChapter");
        fixture.Mend();
        Assert.Equal("child-emil", computer.Services.Get<CurrentProfile>().Profile.Id);
        computer.Arguments = ["pawnhollow://play?referrerApp=letterbrook&referrerProfile=a-new-child"];
        computer.Restart();
        computer.WaitForScene("IslandsOverview");
    }

    /// <summary>The child that came with the link would play in the world of the one who is here.</summary>
    [Fact]
    public void ALinkIntoTheRunningGameLetsItsChildPlayOrAsksWhoPlays()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.LogIn("Eva Lind");
        computer.LetPlay("child-nora");
        Open("pawnhollow://play?referrerApp=letterbrook&userId=parent-eva&referrerProfile=child-emil");
        computer.WaitForScene("OpeningFilm", "BeachChapter");
        Assert.Equal("child-emil", computer.Services.Get<CurrentProfile>().Profile.Id);
        var scene = computer.Game.Game.Scenes.Active;
        // It plays already, and a page after a login sends nobody.
        Open("pawnhollow://play?referrerApp=letterbrook&referrerProfile=child-emil");
        Open("pawnhollow://login?code=1");
        computer.Game.Wait(3);
        Assert.Same(scene, computer.Game.Game.Scenes.Active);
        Open("pawnhollow://play?referrerApp=letterbrook&referrerProfile=a-new-child");
        computer.WaitForScene(nameof(WhoPlays));

        void Open(string link) => computer.Game.Do(() => computer.Game.Game.Links.Open(link));
    }

    /// <summary>They wait in their own account, and what it has not got yet waits here.</summary>
    [Fact]
    public void WhenALinkChangesTheAccountTheChildrenOfTheOldOneWait()
    {
        using var other = new FamilyComputer(fixture.Services);
        other.SignUp("Anna Home");
        var anna = other.Login.CurrentUserId;

        using var computer = new FamilyComputer(fixture.Services);
        computer.LogIn("Eva Lind");
        computer.LetPlay("child-emil");
        computer.Earn(6);
        (computer.Accounts, computer.Arguments) = (other.Accounts, [$"pawnhollow://play?userId={anna}"]);
        computer.Restart();
        computer.WaitFor("ok");
        computer.Game.Wait(1);
        computer.Game.Save("family-change-account");
        computer.Tap("ok");
        computer.PassGate("2019");
        computer.WaitForScene("Title", "IslandsOverview");
        Assert.Equal("parent-eva", computer.Login.CurrentUserId);
        computer.Restart();
        computer.Tap("ok");
        computer.PassGate();
        computer.WaitForScene("Title");
        Assert.Equal((anna, anna), (computer.Login.CurrentUserId, Assert.Single(computer.Children).Account));

        computer.LogOut();
        computer.Tap("login");
        computer.Await(() => computer.Children.Get("child-emil") is not null, "Emil");
        Assert.Equal(6, computer.Services.Get<ProfileFiles>().Use(computer.Children.Get("child-emil")!, file => file.Progress.Status.Crowns));
    }

    /// <summary>Else the child would be taken out of its game a moment later.</summary>
    [Fact]
    public void NobodyBeginsToPlayWhoseAccountIsAboutToChange()
    {
        using var other = new FamilyComputer(fixture.Services);
        other.WaitForBloom();
        var nameless = other.Login.CurrentUserId;
        using var computer = new FamilyComputer(fixture.Services);
        computer.LogIn("Eva Lind");
        (computer.Accounts, computer.Arguments, computer.IsInHurry) = (other.Accounts, [$"pawnhollow://play?userId={nameless}"], true);
        computer.Restart();
        computer.Tap("ok");
        Delay(computer, TimeSpan.FromSeconds(2));
        computer.PassGate();
        computer.WaitForBloom();
        fixture.Mend();
        Assert.Equal(nameless, computer.Login.CurrentUserId);
    }

    /// <summary>The parent has said yes, so he is told, and the children play on.</summary>
    [Fact]
    public void WhenTheNewAccountDoesNotAnswerTheOldOneStays()
    {
        using var other = new FamilyComputer(fixture.Services);
        other.WaitForBloom();
        using var computer = new FamilyComputer(fixture.Services);
        computer.LogIn("Eva Lind");
        (computer.Accounts, computer.Arguments, computer.IsInHurry) = (other.Accounts, [$"pawnhollow://play?userId={other.Login.CurrentUserId}"], true);
        computer.Restart();
        computer.Tap("ok");
        Delay(computer, TimeSpan.FromMinutes(5));
        computer.PassGate();
        var start = computer.Game.Game.Clock.RealTime;
        computer.WaitFor("Pebblecap.Ok");
        Assert.InRange(computer.Game.Game.Clock.RealTime - start, 5, 15);
        computer.Game.Wait(1);
        computer.Game.Save("family-no-change");
        computer.Tap("Pebblecap.Ok");
        computer.WaitForScene("Title", "IslandsOverview");
        fixture.Mend();
        Assert.Equal("parent-eva", computer.Login.CurrentUserId);
    }

    /// <summary>The child plays by the time it is clear that the account does not answer.</summary>
    [Theory]
    [InlineData("ok", "pawnhollow://play?userId=parent-eva")]
    [InlineData("account-found-use")]
    public void WhoeverHasSaidYesToAnAccountHearsWhenItDoesNotAnswer(string yes, params string[] link)
    {
        using var other = new FamilyComputer(fixture.Services);
        other.LogIn("Eva Lind");
        using var computer = new FamilyComputer(fixture.Services);
        computer.PlayADay();
        (computer.Accounts, computer.Arguments, computer.IsInHurry) = (other.Accounts, link, true);
        computer.Restart();
        computer.WaitFor(yes);
        Delay(computer, TimeSpan.FromMinutes(5));
        computer.Tap(yes);
        computer.WaitForScene("Title");
        computer.Await(() => !computer.Login.LoggingIn, "the end of the login");
        fixture.Mend();
        computer.OpenSettings();
        computer.Await(() => computer.Game.Game.Scenes.All<Label>().Any(label => label.Text == "The last login did not work."), "the truth");
    }

    /// <summary>Only testers change worlds by a link. Each world is as they left it.</summary>
    [Fact]
    public void EachWorldKeepsItsOwnAccountChildrenAndSaves()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.BeginToPlay();
        computer.Earn(8);
        var account = computer.Login.CurrentUserId;
        computer.Arguments = ["--tester", "pawnhollow://play?testDomain=stub"];
        computer.Restart();
        computer.Tap("account-found-next");
        computer.BeginToPlay();
        computer.Earn(2);
        Assert.NotEqual(account, computer.Login.CurrentUserId);
        Assert.False(computer.Services.Get<Core.AmplitudeWebSettings>().CanSend);
        computer.Arguments = [];
        computer.Restart();
        computer.WaitForScene("Title");
        Assert.Equal((account, 8), (computer.Login.CurrentUserId, computer.Progress.Status.Crowns));
        (computer.IsAlone, computer.Arguments) = (true, ["--tester"]);
        computer.Restart();
        computer.WaitForScene("Title");
        Assert.Equal(2, computer.Progress.Status.Crowns);
    }

    /// <summary>All answers come so late, in the time of the game.</summary>
    private void Delay(FamilyComputer computer, TimeSpan delay)
    {
        var switches = fixture.Services.Switches;
        (switches.Trouble, switches.Delay, switches.Clock) = (LocalServices.Trouble.Slow, delay, computer.Calendar);
        computer.Calendar.CountsFrames = true;
    }
}
