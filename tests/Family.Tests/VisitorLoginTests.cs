using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>A parent decides by taps whether the children who have played here come along into the account.</summary>
public sealed class VisitorLoginTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    /// <summary>
    /// Eva visits the family of a child who plays without an account. First she closes the question. Then her login fails once, and she is not
    /// asked again.
    /// </summary>
    [Fact]
    public void Child_plays_on_when_visitor_logs_in_and_out()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.PlayFirstSession(crowns: 9);
        var (host, anonymous) = (device.Children.Single().Id, device.Login.CurrentUserId);
        device.BrowserDriver.Name = "Eva Lind";
        device.Tap("parents");
        device.PassGate();
        device.Tap("login");
        device.WaitFor("Login.TakeAlong.Yes");
        device.Game.Wait(1);
        device.Game.SavePicture("visitor-1-question");
        device.Tap("close");
        device.WaitForScene("WhoPlays");
        Assert.Equal((anonymous, ""), (device.Login.CurrentUserId, device.BrowserDriver.Address));

        device.Game.Load("Title");
        device.Tap("parents");
        device.PassGate();
        device.Tap("login");
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.PathFilter) = (LocalServices.FaultMode.ServerError, "/data");
        device.Tap("Login.TakeAlong.No");
        device.WaitFor("retry");
        fixture.ResetFaults();
        device.Tap("retry");
        device.Tap("login");
        device.WaitForScene("WhoPlays");
        Assert.DoesNotContain(anonymous, device.BrowserDriver.Address);
        Assert.All([host, "child-emil", "child-nora"], id => Assert.NotNull(device.Children.Get(id)));
        device.WaitUntil(() => device.Game.Game.Scenes.All<Tag>().Any(tag => tag.Text == "Not in this account, only on this computer: Little Star."), "the tag");
        device.SelectProfile(host);
        device.Earn(11);
        device.OpenSettings();
        var text = device.Services.Get<Localisation.Texts>().Get("Account.SomeOnlyHere");
        device.WaitUntil(() => device.Game.Game.Scenes.All<Label>().Any(label => label.Text == text), "the hint that a child is not in the account");
        device.Game.Wait(1);
        device.Game.SavePicture("visitor-4-settings");
        device.Game.Load("Title");

        device.LogOut("visitor-2-logout");
        device.Tap("Common.NotNow");
        device.Tap("Common.NotNow");
        device.WaitForScene("Title", "IslandsOverview");
        Assert.Equal(host, device.Children.Single().Id);
        Assert.Equal(11, device.Services.Get<ProfileFiles>().Use(device.Children.Single(), file => file.Progress.Status.Crowns));
        // The child is back in its anonymous account, which other games of this computer may use too.
        Assert.Equal(anonymous, device.Login.CurrentUserId);
    }

    /// <summary>Eva taps "New account", but the page also lets her sign in to the account that she has.</summary>
    [Theory]
    [InlineData("Login.TakeAlong.Yes", false)]
    [InlineData("Login.TakeAlong.No", true)]
    public void Page_for_new_account_leads_to_existing_one(string answer, bool stays)
    {
        // The children of Eva are also those of other tests.
        var existing = fixture.Services.TestUserStore.Change(all =>
        {
            var person = new LocalServices.Person { Id = $"{Guid.NewGuid()}", Role = LocalServices.Role.Parent, Name = $"Ada {answer.Length}" };
            all.People.Add(person);
            all.Children.Add(new LocalServices.Child { Id = $"{Guid.NewGuid()}", Parent = person.Id, Nickname = "Mia" });
            return person;
        });
        using var device = new FamilyTestDevice(fixture.Services);
        device.PlayFirstSession(crowns: 9);
        var host = device.Children.Single().Id;
        device.BrowserDriver.Name = existing.Name;
        device.Tap("parents");
        device.PassGate();
        device.Tap("Account.Create");
        device.WaitUntil(() => device.BrowserDriver.Page.Contains("I have an account already", StringComparison.Ordinal), "the page");
        device.BrowserDriver.Open(device.BrowserDriver.Address.Replace("pages/signup", "authorize", StringComparison.Ordinal));
        device.Tap(answer);
        device.WaitForScene("WhoPlays");
        Assert.Equal(stays ? "" : existing.Id, device.Children.Get(host)!.Account);
        device.Game.Load("Title");
        device.LogOut();
        device.Tap("Common.NotNow");
        device.Tap("Common.NotNow");
        device.WaitForScene("Title", "IslandsOverview", "FamilyIntro");
        Assert.Equal(stays, device.Children.Get(host) is not null);
    }

    /// <summary>The new computer is for Tim's sister, so his game must not start by itself. The list grows while he aims at his face.</summary>
    [Fact]
    public void Sibling_does_not_play_by_mistake_after_first_login()
    {
        using var home = new FamilyTestDevice(fixture.Services);
        home.SignUp("Anna Home");
        home.Earn(5);
        home.Game.RunToEnd(() => home.Services.Get<ISyncProfileManager>().TrySynchronizeAll());
        using var laptop = new FamilyTestDevice(fixture.Services);
        laptop.WaitUntilLoaded();
        laptop.BrowserDriver.Name = "Anna Home";
        laptop.Tap("login");
        laptop.PassGate();
        laptop.WaitForScene("WhoPlays");
        var tim = laptop.Children.Single().Id;
        laptop.WaitFor("new child");
        laptop.Game.Wait(1);
        var place = laptop.Game.Game.Input.Find($"child {tim}")!.Value;
        laptop.Game.RunOnMainThread(() => laptop.Services.Get<DefaultProfiles>().AddPlaceholder());
        laptop.Game.Step(3);
        laptop.Game.Tap(place);
        laptop.Game.Wait(2);
        Assert.Equal("WhoPlays", laptop.Scene);
        // Nobody has chosen a face, so the title does not know who plays either, also on the next day.
        laptop.Restart();
        laptop.WaitForScene("Title");
        laptop.Tap("play");
        laptop.WaitForScene("WhoPlays");
        laptop.SelectProfile(tim);
        laptop.Tap("play");
        laptop.WaitForScene("OpeningFilm", "BeachChapter");
    }

    /// <summary>Ole was added at home after the laptop has fetched its list. The form has to refuse his name, or he would be there twice.</summary>
    [Fact]
    public void Form_for_new_child_knows_names_of_other_computers()
    {
        using var home = new FamilyTestDevice(fixture.Services);
        using var laptop = new FamilyTestDevice(fixture.Services);
        foreach (var device in new[] { home, laptop }) device.LogIn("Eva Lind");
        home.Game.RunToEnd(() => home.Services.Get<ProfileCreator>().Add(new ProfileInput("Ole", 6, "panda")));
        laptop.Tap("new child");
        laptop.WaitFor("next");
        laptop.Game.Wait(0.7);
        laptop.Game.Game.Input.Type("Ole");
        laptop.WaitUntil(() => laptop.Game.Game.Scenes.All<Label>().Any(label => label.Text == "Ole is here already."), "the message");
    }

    /// <summary>The parents who live here add a child while Eva is signed in.</summary>
    [Theory]
    [InlineData("NewProfile.Visitor.No", "Bo", true)]
    [InlineData("NewProfile.Visitor.Yes", "Pia", false)]
    public void New_child_leaves_with_visitor_only_if_wanted(string answer, string name, bool stays)
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.PlayFirstSession(crowns: 9);
        device.BrowserDriver.Name = "Eva Lind";
        device.Tap("parents");
        device.PassGate();
        device.Tap("login");
        device.Tap("Login.TakeAlong.No");
        device.WaitForScene("WhoPlays");
        device.Tap("new child");
        device.EnterNameAndAge(name);
        device.Tap("turkey");
        device.WaitFor(answer);
        device.Game.Wait(1);
        device.Game.SavePicture("visitor-3-new-child");
        device.Tap("close");
        device.Tap("turkey");
        device.Tap(answer);
        device.WaitForScene("OpeningFilm");
        device.Earn(3);
        device.Game.Load("Title");
        device.LogOut();
        device.Tap("Common.NotNow");
        device.Tap("Common.NotNow");
        device.WaitForScene("Title", "IslandsOverview");
        Assert.Equal(stays, device.Children.Any(child => child.Nickname == name));
    }
}
