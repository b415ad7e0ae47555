using System.Numerics;
using Pawnhollow.Backend;
using Pawnhollow.Content;
using Pawnhollow.Core;
using Pawnhollow.Framework;
using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Adults manage profiles and the account, by taps and typing.</summary>
[SlowTest]
public sealed class ParentsTests : IDisposable
{
    private readonly TestGame game = new(game => game.Services.Bind(new ServiceAddresses { Parents = "http://localhost:1" }), AllContent.Install);
    private readonly ParentDriver parent;

    public ParentsTests()
    {
        parent = new ParentDriver(game);
        game.Load("Title");
        game.Wait(1);
    }

    private string Spoken => game.Game.Services.Get<LocaleManager>().CurrentLocaleUI.CultureName;

    private LocalProfileEditor Care => game.Game.Services.Get<LocalProfileEditor>();

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    [Fact]
    public void AChildIsAddedNamedHelpedAndDeleted()
    {
        parent.ComeIn();
        var bo = parent.Add("Bo");
        game.SavePicture("parents-child");
        parent.Touch("name");
        game.Game.Input.Type("Boris");
        game.Press(Key.Enter);
        game.Wait(0.7);
        parent.Touch("assist-mode");
        parent.Touch("language");
        game.SavePicture("parents-language");
        parent.Touch("fr");
        Assert.Equal(("Boris", true, "en"), (bo.Nickname, Care.IsHelped(bo), Spoken));
        parent.Leave();
        parent.LetPlay(bo);
        Assert.Equal("fr", Spoken);
        parent.ComeIn();
        parent.Touch($"child {bo.Id}");
        parent.Touch("delete-child");
        game.SavePicture("parents-delete");
        parent.Touch("delete-profile");
        game.WaitForExternal(() => parent.Children.Count == 1);
        game.WaitForExternal(() => game.Game.Scenes.Active is not null && game.Game.Scenes.PersistentScene.Find<Scenes.TransitionScreen>() is null);
        Assert.Equal(("auto", "en"), (parent.Children.Current!.Id, Spoken));
        Assert.True(game.Game.Data.Flush());
        Assert.DoesNotContain(game.Game.Data.Names("data"), name => name.Contains(bo.Id));
    }

    [Fact]
    public void ANewChildSpeaksWhatIsSpokenWhenItComes()
    {
        game.RunOnMainThread(() => game.Game.Services.Get<LocaleManager>().SetLocaleUI("fr"));
        game.RunOnMainThread(() => Assert.Equal("fr", Care.Add("Bo").Details.Language));
    }

    /// <summary>There is always an active profile, and a new one never inherits data from a deleted one.</summary>
    [Fact]
    public void WhoeverComesAfterTheLastChildBeginsWithNothing()
    {
        game.RunOnMainThread(() => game.Game.Services.Get<ProfileFiles>().Use(parent.Children.First(), file => file.Progress.Change(status => status.Coins = 9)));
        parent.ComeIn();
        parent.Touch("child auto");
        parent.Touch("delete-child");
        parent.Touch("delete-profile");
        game.WaitForExternal(() => parent.Children.Get("auto") is null);
        var next = parent.Children.Single();
        Assert.Equal((next, 0), (parent.Children.Current, game.Game.Services.Get<ProfileFiles>().Use(next, file => file.Progress.Status.Coins)));
    }

    [Fact]
    public void WhatIsGoneIsSeenNoMore()
    {
        game.RunOnMainThread(() => game.Game.Services.Get<ProfileFiles>().Use(Care.Add("Bo"), file => file.Progress.Change(status =>
            (status.Save, status.Crowns, status.AssistMode) = (new Save(), 12, true))));
        parent.ComeIn();
        parent.Touch($"child {parent.Children.Last().Id}");
        parent.Touch("reset-progress");
        parent.Touch("reset-progress");
        parent.Touch("Pebblecap.Ok");
        Assert.False(game.Game.Scenes.All<Toggle>().Single(toggle => toggle.GameObject.Name == "assist-mode switch").Value);
    }

    [Fact]
    public void AnAddressIsKeptOnlyIfItCanBeOne()
    {
        parent.ComeIn();
        parent.Touch("account");
        parent.Touch("newsletter");
        parent.Touch("email");
        parent.Write("anna@");
        game.SavePicture("parents-account");
        Assert.Equal((null, false), Account());
        // The caret has not moved.
        parent.Write("example.com");
        Assert.Equal(("anna@example.com", true), Account());

        (string?, bool) Account()
        {
            var account = game.Game.Services.Get<AccountManager>().CurrentAccount;
            return (account.Email, account.Newsletter);
        }
    }

    /// <summary>An invalid name shows a message below the field and creates no profile.</summary>
    [Theory]
    [InlineData("../x", null)]
    [InlineData("Mia", null)]
    [InlineData("   ", null)]
    [InlineData(" Zoë 2 ", "Zoë 2")]
    [InlineData("🦔", "🦔")]
    [InlineData("ABCDEFGHIJKLMNOPQRS🦔", "ABCDEFGHIJKLMNOPQRS")]
    [InlineData("WWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWW", "WWWWWWWWWWWWWWWWWWWW")]
    public void ANameThatIsTypedFollowsTheRule(string typed, string? expected)
    {
        game.RunOnMainThread(() => Care.Rename(parent.Children.First(), "Mia"));
        parent.ComeIn();
        var child = parent.Add(typed);
        Assert.Equal(expected ?? "Mia", child.Nickname);
        Assert.Equal(expected is null ? 1 : 2, parent.Children.Count);
    }

    /// <summary>Enter does not close the field until the name is valid.</summary>
    [Fact]
    public void WhoeverEntersANameThatIsTakenWritesOn()
    {
        game.RunOnMainThread(() => Care.Rename(parent.Children.First(), "Mia"));
        parent.ComeIn();
        parent.Touch("new child");
        foreach (var text in new[] { "Mia", " B" })
        {
            game.Game.Input.Type(text);
            game.Step();
            game.Press(Key.Enter);
            game.Wait(0.7);
        }
        Assert.Equal(["Mia", "Mia B"], parent.Children.Select(child => child.Nickname));
    }

    [Fact]
    public void WhereThereIsNoServiceNobodyIsAskedForAnAddress()
    {
        using var alone = new TestGame(AllContent.Install);
        alone.Load("Title");
        alone.Wait(1);
        new ParentDriver(alone).ComeIn();
        alone.SavePicture("parents-alone");
        Assert.Null(alone.Game.Input.Find("account"));
    }

    /// <summary>Old profile lists may hold any name. None of them may lead to another file, and each must fit on its label.</summary>
    [Fact]
    public void NoNameBreaksAScreen()
    {
        string[] names = ["../../" + new string('x', 200), "🦔🦔👨‍👩‍👧‍👦 {0} <b>", "\n", new string('W', 40)];
        game.RunOnMainThread(() =>
        {
            Care.Rename(parent.Children.First(), names[0]);
            foreach (var name in names[1..]) Care.Add(name);
        });
        parent.Touch("who plays");
        game.SavePicture("parents-names-drawer");
        CheckPapers();
        parent.Leave();
        foreach (var child in parent.Children.ToArray())
        {
            parent.ComeIn();
            CheckPapers();
            parent.Touch($"child {child.Id}");
            foreach (var page in new[] { "name", "reset-progress", "delete-child" })
            {
                parent.Touch(page);
                game.Press(Key.Escape);
                game.Wait(0.7);
            }
            game.SavePicture($"parents-names-{Array.IndexOf(names, child.Nickname)}");
            parent.Leave();
            parent.LetPlay(parent.Children.First(other => !other.Equals(parent.Children.Current)));
        }
        Assert.True(game.Game.Data.Flush());
        Assert.All(game.Game.Data.Names().Where(name => name.Contains("profile")), name => Assert.Matches(@"^data/profile_(auto|\d+)\.json(\.last)?$", name));

        void CheckPapers() => Assert.All(game.Game.Scenes.All<NameTag>(), tag => Assert.InRange(tag.Width, 0, tag.Widest + 1));
    }

    /// <summary>Opens every screen for adults, with the maximum number of profiles.</summary>
    [Theory]
    [InlineData("wide", 1280, 720)]
    [InlineData("square", 960, 720)]
    [InlineData("upright", 720, 1280)]
    public void EveryScreenFitsEachWindow(string shape, int width, int height)
    {
        game.Game.Display.Resize(width, height);
        game.RunOnMainThread(() =>
        {
            Care.Rename(parent.Children.First(), "Maximiliane Sofie");
            foreach (var name in new[] { "Oskar", "Liv", "Bo" }) Care.Add(name);
            game.Game.Services.Get<ProfileFiles>().Use(parent.Children.Last(), file => file.Progress.Change(status => (status.Save, status.Crowns) = (new Save(), 12)));
        });
        parent.Touch("who plays");
        game.Wait(1.5);
        Look("drawer");
        parent.Touch("choose face");
        Look("drawer-faces");
        parent.Touch("moose");
        parent.Touch("settings");
        Look("gate");
        foreach (var digit in parent.ReadGate()) game.Tap($"{digit}");
        game.Until(() => parent.Screens.Open[^1] is ParentSettingsSheet);
        game.Wait(0.6);
        Look("children");
        parent.Touch($"child {parent.Children.Last().Id}");
        Look("child");
        parent.Touch("name");
        Look("name");
        game.Press(Key.Escape);
        game.Wait(0.7);
        parent.Touch("language");
        Look("language");
        game.Press(Key.Escape);
        game.Wait(0.7);
        parent.Touch("reset-progress");
        Look("reset");
        game.Press(Key.Escape);
        game.Wait(0.7);
        parent.Touch("account");
        Look("account");
        game.Press(Key.Escape);
        game.Wait(0.7);
        Assert.IsType<LocalProfileDrawer>(parent.Screens.Open.Single());
        game.Wait(0.5);
        Look("drawer-again");

        void Look(string what) => game.SavePicture($"family-{shape}-{what}");
    }

    /// <summary>Scenes may add pages to the settings for adults.</summary>
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(720, 1280)]
    public void FivePagesOfABoardCanAllBeOpened(int width, int height)
    {
        game.Game.Display.Resize(width, height);
        game.RunOnMainThread(() => _ = parent.Screens.Show(new FivePages()));
        game.Wait(1);
        foreach (var name in FivePages.Names)
        {
            Assert.InRange(game.Game.Input.Find(name)!.Value.X, 0, width);
            parent.Touch(name);
            Assert.Equal($"Page {name}", game.Game.Scenes.All<SettingsPage>().Single().GameObject.Name);
        }
    }

    /// <summary>The digits can also be typed. After a wrong one there is a new question, and no digit counts twice.</summary>
    [Fact]
    public void TheGateAsksAnewAfterAWrongDigit()
    {
        parent.Touch("who plays");
        parent.Touch("settings");
        var first = parent.ReadGate();
        for (var i = 0; i < 3; i++) game.Press(Key.Digit0 + first[i]);
        game.Press(Key.Digit0 + (first[3] + 1) % 10);
        game.Wait(1.5);
        Assert.IsType<NumberWordsGate>(parent.Screens.Open[^1]);
        game.RunOnMainThread(() => game.Game.Services.Get<LocaleManager>().SetLocaleUI("fi"));
        game.SavePicture("parents-gate-finnish");
        foreach (var digit in parent.ReadGate()) game.Press(Key.Digit0 + digit);
        game.Wait(2);
        Assert.IsType<ParentSettingsSheet>(parent.Screens.Open[^1]);
    }

    /// <summary>Half of the taps hit the keys, like those of a child who has watched an adult.</summary>
    [Fact]
    public void FiveMinutesOfWildTapsDoNotOpenTheGate()
    {
        var random = new Random(7);
        game.RunOnMainThread(() => Care.Add("Bo"));
        game.RunOnMainThread(() => Care.Add("Liv"));
        var end = game.Game.Clock.RealTime + 300;
        var keys = 0;
        while (game.Game.Clock.RealTime < end)
        {
            if (parent.Screens.Open.Count == 0) parent.Touch("who plays");
            if (parent.Screens.Open is [LocalProfileDrawer] && game.Game.Input.Find("settings") is { } gear) game.Tap(gear);
            var digit = random.Next(20);
            if (digit < 10 && game.Game.Input.Find($"{digit}") is { } key)
            {
                game.Tap(key);
                keys++;
            }
            else game.Tap(new Vector2(random.Next(1280), random.Next(720)));
            game.Step(random.Next(1, 30));
            Assert.DoesNotContain(parent.Screens.Open, sheet => sheet is ParentSettingsSheet);
            // Some taps hit the primary button or the avatar of another profile.
            game.WaitForExternal(() => game.Game.Scenes.PersistentScene.Find<Scenes.TransitionScreen>() is null);
            if (game.Game.Scenes.Active?.Name != "Title") game.Load("Title");
        }
        Assert.InRange(keys, 100, 5000);
    }

    private sealed class FivePages : SettingsSheet
    {
        public static readonly string[] Names = ["my-kids", "account", "language", "progress", "help"];

        public FivePages() : base("Five pages")
        {
            foreach (var name in Names) AddTab(name, "help", () => new SettingsPage($"Page {name}", SettingsRow.Switch("help", "assist-mode", true, _ => { })));
        }

        protected override void OnCreated()
        {
            base.OnCreated();
            OpenTab(0);
        }
    }
}
