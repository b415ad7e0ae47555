using System.Numerics;
using Pawnhollow.Backend;
using Pawnhollow.Content;
using Pawnhollow.Core;
using Pawnhollow.Framework;
using Pawnhollow.Localisation;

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
    public void Parent_can_add_rename_assist_and_delete_profile()
    {
        parent.OpenSettings();
        var bo = parent.Add("Bo");
        game.SavePicture("parents-child");
        parent.Tap("name");
        game.Game.Input.Type("Boris");
        game.Press(Key.Enter);
        game.Wait(0.7);
        parent.Tap("assist-mode");
        parent.Tap("language");
        game.SavePicture("parents-language");
        parent.Tap("fr");
        Assert.Equal(("Boris", true, "en"), (bo.Nickname, Care.IsAssistModeOn(bo), Spoken));
        parent.CloseSheets();
        parent.SelectProfile(bo);
        Assert.Equal("fr", Spoken);
        parent.OpenSettings();
        parent.Tap($"child {bo.Id}");
        parent.Tap("ProfileDeletion.Delete");
        game.SavePicture("parents-delete");
        parent.Tap("delete-profile");
        game.WaitForExternal(() => parent.Children.Count == 1);
        game.WaitForExternal(() => game.Game.Scenes.Active is not null && game.Game.Scenes.PersistentScene.Find<Scenes.TransitionScreen>() is null);
        Assert.Equal(("auto", "en"), (parent.Children.Current!.Id, Spoken));
        Assert.True(game.Game.Data.Flush());
        Assert.DoesNotContain(game.Game.Data.Names("data"), name => name.Contains(bo.Id));
    }

    /// <summary>A child could delete a sibling there.</summary>
    [Fact]
    public void Settings_that_parent_has_left_open_close()
    {
        parent.OpenSettings();
        parent.Tap("child auto");
        parent.Tap("ProfileDeletion.Delete");
        game.TestTimeProvider.Advance(TimeSpan.FromMinutes(6));
        game.Wait(1);
        Assert.Empty(game.Game.Services.Get<Screens>().Open);
    }

    [Fact]
    public void New_profile_gets_current_language()
    {
        game.RunOnMainThread(() => game.Game.Services.Get<LocaleManager>().SetLocaleUI("fr"));
        game.RunOnMainThread(() => Assert.Equal("fr", Care.Add("Bo").Details.Language));
    }

    /// <summary>There is always an active profile, and a new one never inherits data from a deleted one.</summary>
    [Fact]
    public void Profile_that_replaces_last_deleted_one_has_no_coins()
    {
        game.RunOnMainThread(() => game.Game.Services.Get<ProfileFiles>()
            .Use(parent.Children.First(), file => file.Progress.Change(status => status.Coins = 9)));
        parent.OpenSettings();
        parent.Tap("child auto");
        parent.Tap("ProfileDeletion.Delete");
        parent.Tap("delete-profile");
        game.WaitForExternal(() => parent.Children.Get("auto") is null);
        var next = parent.Children.Single();
        Assert.Equal((next, 0), (parent.Children.Current, game.Game.Services.Get<ProfileFiles>().Use(next, file => file.Progress.Status.Coins)));
    }

    [Fact]
    public void Assist_mode_switch_is_off_after_progress_reset()
    {
        game.RunOnMainThread(() => game.Game.Services.Get<ProfileFiles>().Use(Care.Add("Bo"), file => file.Progress.Change(status =>
            (status.Save, status.Crowns, status.AssistMode) = (new Save(), 12, true))));
        parent.OpenSettings();
        parent.Tap($"child {parent.Children.Last().Id}");
        parent.Tap("reset-progress");
        parent.Tap("reset-progress");
        parent.Tap("Pebblecap.Ok");
        Assert.False(game.Game.Scenes.All<Toggle>().Single(toggle => toggle.GameObject.Name == "assist-mode switch").Value);
    }

    [Fact]
    public void Email_address_is_saved_only_if_valid()
    {
        parent.OpenSettings();
        parent.Tap("account");
        parent.Tap("newsletter");
        parent.Tap("email");
        parent.EnterText("anna@");
        game.SavePicture("parents-account");
        Assert.Equal((null, false), Account());
        // The caret is still at the end of the refused text, so this completes the address.
        parent.EnterText("example.com");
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
    public void Profile_name_is_validated_trimmed_and_shortened(string typed, string? expected)
    {
        game.RunOnMainThread(() => Care.Rename(parent.Children.First(), "Mia"));
        parent.OpenSettings();
        var child = parent.Add(typed);
        Assert.Equal(expected ?? "Mia", child.Nickname);
        Assert.Equal(expected is null ? 1 : 2, parent.Children.Count);
    }

    /// <summary>Enter does not close the field until the name is valid.</summary>
    [Fact]
    public void Name_field_stays_open_after_name_that_is_taken()
    {
        game.RunOnMainThread(() => Care.Rename(parent.Children.First(), "Mia"));
        parent.OpenSettings();
        parent.Tap("new child");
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
    public void Account_page_is_missing_without_parents_service()
    {
        using var alone = new TestGame(AllContent.Install);
        alone.Load("Title");
        alone.Wait(1);
        new ParentDriver(alone).OpenSettings();
        alone.SavePicture("parents-alone");
        Assert.Null(alone.Game.Input.Find("account"));
    }

    /// <summary>Old profile lists may hold any name. None of them may lead to another file, and each must fit on its label.</summary>
    [Fact]
    public void Unusual_profile_names_fit_and_never_become_file_paths()
    {
        string[] names = ["../../" + new string('x', 200), "🦔🦔👨‍👩‍👧‍👦 {0} <b>", "\n", new string('W', 40)];
        game.RunOnMainThread(() =>
        {
            Care.Rename(parent.Children.First(), names[0]);
            foreach (var name in names[1..]) Care.Add(name);
        });
        parent.Tap("who plays");
        game.SavePicture("parents-names-drawer");
        CheckPapers();
        parent.CloseSheets();
        foreach (var child in parent.Children.ToArray())
        {
            parent.OpenSettings();
            CheckPapers();
            parent.Tap($"child {child.Id}");
            foreach (var page in new[] { "name", "reset-progress", "ProfileDeletion.Delete" })
            {
                parent.Tap(page);
                game.Press(Key.Escape);
                game.Wait(0.7);
            }
            game.SavePicture($"parents-names-{Array.IndexOf(names, child.Nickname)}");
            parent.CloseSheets();
            parent.SelectProfile(parent.Children.First(other => !other.Equals(parent.Children.Current)));
        }
        Assert.True(game.Game.Data.Flush());
        Assert.All(game.Game.Data.Names().Where(name => name.Contains("profile")), name => Assert.Matches(@"^data/profile_(auto|\d+)\.json(\.last)?$", name));

        void CheckPapers() => Assert.All(game.Game.Scenes.All<NameTag>(), tag => Assert.InRange(tag.Width, 0, tag.MaxWidth + 1));
    }

    /// <summary>A child tries one avatar after the other. Meanwhile, the siblings appear in the place of the avatars.</summary>
    [Theory]
    [InlineData(1, 0.6)]
    [InlineData(3, 0.5)]
    [InlineData(3, 0.65)]
    public void Further_taps_on_avatars_do_not_switch_to_sibling(int taps, double pause)
    {
        var child = parent.Children.Current;
        game.RunOnMainThread(() =>
        {
            foreach (var name in new[] { "Oskar", "Liv", "Bo" }) Care.Add(name);
        });
        parent.Tap("who plays");
        parent.Tap("choose face");
        var other = game.Game.Input.Find("Crab")!.Value;
        game.Tap("sheep");
        for (var i = 0; i < taps; i++)
        {
            game.Wait(pause);
            game.Tap(other + new System.Numerics.Vector2(0, 20));
        }
        game.Wait(2);
        Assert.Equal(child, parent.Children.Current);
    }

    /// <summary>Opens every screen for adults, with the maximum number of profiles.</summary>
    [Theory]
    [InlineData("wide", 1280, 720)]
    [InlineData("square", 960, 720)]
    [InlineData("upright", 720, 1280)]
    public void Parent_screens_open_and_close_in_every_window_shape(string shape, int width, int height)
    {
        game.Game.Display.Resize(width, height);
        game.RunOnMainThread(() =>
        {
            Care.Rename(parent.Children.First(), "Maximiliane Sofie");
            foreach (var name in new[] { "Oskar", "Liv", "Bo" }) Care.Add(name);
            game.Game.Services.Get<ProfileFiles>()
                .Use(parent.Children.Last(), file => file.Progress.Change(status => (status.Save, status.Crowns) = (new Save(), 12)));
        });
        parent.Tap("who plays");
        game.Wait(1.5);
        Look("drawer");
        parent.Tap("choose face");
        Look("drawer-faces");
        parent.Tap("moose");
        parent.Tap("settings");
        Look("gate");
        parent.PassGate();
        Look("children");
        parent.Tap($"child {parent.Children.Last().Id}");
        Look("child");
        parent.Tap("name");
        Look("name");
        game.Press(Key.Escape);
        game.Wait(0.7);
        parent.Tap("language");
        Look("language");
        game.Press(Key.Escape);
        game.Wait(0.7);
        parent.Tap("reset-progress");
        Look("reset");
        game.Press(Key.Escape);
        game.Wait(0.7);
        parent.Tap("account");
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
    public void SettingsSheet_with_five_tabs_can_open_each_of_them(int width, int height)
    {
        game.Game.Display.Resize(width, height);
        game.RunOnMainThread(() => _ = parent.Screens.Show(new FivePages()));
        game.Wait(1);
        foreach (var name in FivePages.Names)
        {
            Assert.InRange(game.Game.Input.Find(name)!.Value.X, 0, width);
            parent.Tap(name);
            Assert.Equal($"Page {name}", game.Game.Scenes.All<SettingsPage>().Single().GameObject.Name);
        }
    }

    /// <summary>The digits can also be typed. After a wrong one there is a new question, and no digit counts twice.</summary>
    [Fact]
    public async Task NumberWordsGate_asks_new_question_after_wrong_digit()
    {
        var answer = game.Begin(() => parent.Screens.Ask(new NumberWordsGate()));
        game.Wait(1);
        var first = parent.ReadGate();
        for (var i = 0; i < 3; i++) game.Press(Key.Digit0 + first[i]);
        game.Press(Key.Digit0 + (first[3] + 1) % 10);
        game.Wait(1.5);
        Assert.IsType<NumberWordsGate>(parent.Screens.Open[^1]);
        game.RunOnMainThread(() => game.Game.Services.Get<LocaleManager>().SetLocaleUI("fi"));
        game.SavePicture("parents-gate-finnish");
        foreach (var digit in parent.ReadGate()) game.Press(Key.Digit0 + digit);
        game.Until(() => answer.IsCompleted);
        Assert.True(await (Task<bool>)answer);
    }

    /// <summary>Half of the taps hit the keys, like those of a child who has watched an adult.</summary>
    [Fact]
    public void Parental_gate_resists_five_minutes_of_random_taps()
    {
        var random = new Random(7);
        game.RunOnMainThread(() => Care.Add("Bo"));
        game.RunOnMainThread(() => Care.Add("Liv"));
        var end = game.Game.Clock.RealTime + 300;
        var keys = 0;
        while (game.Game.Clock.RealTime < end)
        {
            if (parent.Screens.Open.Count == 0) parent.Tap("who plays");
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
            foreach (var name in Names) AddTab("help", name, () => new SettingsPage($"Page {name}", SettingsRow.Switch("help", "assist-mode", true, _ => { })));
        }

        protected override void OnCreated()
        {
            base.OnCreated();
            OpenTab(0);
        }
    }
}
