using System.Globalization;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.Localisation;
using Pawnhollow.Sync;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>Children and adults change their settings, by taps.</summary>
public sealed class SettingsTests
{
    /// <summary>The telephone has rung, and the settings are still open when a sibling comes along.</summary>
    [Fact]
    public void Settings_close_after_five_minutes_without_input()
    {
        using var device = new FamilyTestDevice();
        device.PlayFirstSession(crowns: 4);
        device.OpenSettings();
        device.Tap("my-kids");
        device.Tap("new child");
        device.TestTimeProvider.Advance(TimeSpan.FromMinutes(4));
        device.Game.Wait(1);
        Assert.Equal(2, device.Services.Get<Screens>().Open.Count);
        device.TestTimeProvider.Advance(TimeSpan.FromMinutes(2));
        device.WaitForScene("Title");
        Assert.Empty(device.Services.Get<Screens>().Open);
    }

    /// <summary>A sibling may have taken over, and goes on tapping.</summary>
    [Fact]
    public void Reset_asks_for_adult_again_after_while()
    {
        using var device = new FamilyTestDevice();
        device.PlayFirstSession(crowns: 4);
        device.OpenSettings();
        device.TestTimeProvider.Advance(TimeSpan.FromMinutes(4));
        device.Tap("my-kids");
        device.Tap("child " + device.Children.Single().Id);
        device.TestTimeProvider.Advance(TimeSpan.FromMinutes(4));
        device.Tap("reset-game");
        device.PassGate();
        device.WaitFor("reset-progress");
    }

    /// <summary>Many adults double-click everything. Outside the settings, they would have to pass the gate again, and a form loses its input.</summary>
    [Theory]
    [InlineData("back", "new child", "settings", "my-kids", "child")]
    [InlineData("back", "name", "settings", "my-kids", "new child", "next")]
    [InlineData("close", "choose face", "choose face")]
    public void Double_tap_on_back_leaves_sheet_open(string back, string expected, params string[] way)
    {
        using var device = new FamilyTestDevice();
        device.PlayFirstSession(crowns: 4);
        device.Tap("who plays");
        foreach (var control in way)
        {
            device.Tap(control == "child" ? $"child {device.Children.Single().Id}" : control);
            if (control == "settings") device.PassGate();
            if (control == "new child") device.Game.Game.Input.Type("Liv");
        }
        var place = device.Game.Game.Input.Find(back)!.Value;
        device.Game.Tap(place);
        device.Game.Wait(0.15);
        device.Game.Tap(place);
        device.Game.Wait(1);
        Assert.NotNull(device.Game.Game.Input.Find(expected));
    }

    /// <summary>A large family adds one child after the other, and the list has no scroll bar.</summary>
    [Fact]
    public void Button_for_new_child_stays_visible_after_eight()
    {
        using var device = new FamilyTestDevice();
        device.PlayFirstSession(crowns: 1);
        device.OpenSettings();
        device.Tap("my-kids");
        for (var i = 2; i <= 8; i++) device.AddChild($"Kim {i}");
        device.Game.Wait(0.5);
        Assert.InRange(device.Game.Game.Input.Find("new child")!.Value.Y, 0, device.Game.Game.Display.Size.Height);
    }

    /// <summary>The clock of an old computer is often years behind.</summary>
    [Fact]
    public void Young_parent_adds_child_though_clock_shows_2010()
    {
        using var device = new FamilyTestDevice();
        device.TestTimeProvider.Set(new DateTimeOffset(2010, 1, 1, 12, 0, 0, TimeSpan.Zero));
        device.PlayFirstSession(crowns: 1);
        device.Tap("who plays");
        device.Tap("settings");
        device.PassGate("1995");
        device.Tap("my-kids");
        device.Tap("new child");
        device.EnterNameAndAge("Liv");
        device.Tap("moose");
        device.WaitUntil(() => device.Children.Count == 2, "Liv");
        Assert.InRange(device.Children.Last().Family.Birthday[0], 2020, DateTime.UtcNow.Year - 6);
    }

    /// <summary>The parent holds the button until the age is right, or taps at a steady pace.</summary>
    [Fact]
    public void Plus_button_counts_each_tap_once_and_keeps_age_on_release()
    {
        using var device = OpenNewChildForm();
        device.Game.Game.Input.Type("Liv");
        device.Tap("next");
        device.WaitFor("plus");
        device.Game.Wait(0.7);
        var (input, age) = (device.Game.Game.Input, device.Game.Game.Scenes.All<TextField>().Single(field => field.GameObject.Name == "age"));
        var plus = input.Find("plus")!.Value;
        input.Press(plus);
        device.Game.Wait(1);
        var shown = int.Parse(age.Value, CultureInfo.InvariantCulture);
        Assert.InRange(shown, 8, 20);
        input.Release(plus);
        device.Game.Wait(0.5);
        Assert.Equal($"{shown}", age.Value);
        for (var tap = 1; tap <= 4; tap++)
        {
            input.Press(plus);
            device.Game.Wait(0.25);
            input.Release(plus);
            device.Game.Wait(0.25);
            Assert.Equal($"{shown + tap}", age.Value);
        }
        // The age stops changing when the pointer leaves the pressed button.
        input.Press(plus);
        device.Game.Step();
        input.Move(plus with { Y = plus.Y + 200 });
        device.Game.Wait(1);
        input.Release(plus with { Y = plus.Y + 200 });
        device.Game.Wait(0.5);
        Assert.Equal($"{shown + 4}", age.Value);
    }

    /// <summary>A parent taps the suggested age of 6 and types 5. That must not make a child of 65.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Typed_age_replaces_old_one_after_tap(bool isNew)
    {
        using var device = new FamilyTestDevice();
        device.PlayFirstSession(crowns: 1);
        var child = device.AddChild("Mia");
        device.OpenSettings();
        device.Tap("my-kids");
        device.Tap(isNew ? "new child" : $"child {child.Id}");
        if (isNew)
        {
            device.WaitFor("next");
            device.Game.Wait(0.7);
            device.Game.Game.Input.Type("Liv");
            device.Tap("next");
            device.WaitFor("plus");
        }
        else
        {
            device.Tap("ProfileSettings.NameAndAge");
            device.WaitFor("save");
        }
        device.Game.Wait(0.7);
        var age = device.Game.Game.Scenes.All<TextField>().Single(field => field.GameObject.Name == "age");
        Assert.NotEmpty(age.Value);
        device.Tap("age");
        // On a French keyboard, the key of 5 types a bracket. The field takes the digit all the same.
        device.Game.Game.Input.KeyDown(Key.Digit5);
        device.Game.Game.Input.Type("(");
        device.Game.Step();
        Assert.Equal("5", age.Value);
    }

    /// <summary>A parent in a hurry types "Liv", Enter, "5", Enter, as in any other form. Some press Enter twice.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.4)]
    [InlineData(0.7)]
    public void Age_can_be_typed_right_after_name(double pause)
    {
        using var device = OpenNewChildForm();
        foreach (var typed in new[] { "Liv", "5" })
        {
            device.WaitFor("next");
            device.Game.Wait(0.7);
            device.Game.Game.Input.Type(typed);
            device.Game.Press(Key.Enter);
            if (pause == 0 || typed == "5") continue;
            device.Game.Wait(pause);
            device.Game.Press(Key.Enter);
        }
        device.Tap("panda");
        device.WaitUntil(() => device.Children.Count == 2, "Liv");
        Assert.Equal(5, device.Children.Last().AgeOn(device.Game.TestTimeProvider.Today));
    }

    /// <summary>The on-screen keyboard would cover the age and its buttons until the parent closes it.</summary>
    [Fact]
    public void Age_opens_no_keyboard_on_touch_screen()
    {
        using var device = OpenNewChildForm();
        device.Game.Game.Input.Type("Liv");
        device.Game.Wait(1);
        var next = device.Game.Game.Input.Find("next")!.Value;
        device.Game.Game.Input.Press(next, 1);
        device.Game.Step(2);
        device.Game.Game.Input.Release(next, 1);
        device.WaitFor("plus");
        Assert.False(device.Game.Game.Input.Focus.WantsText);
    }

    /// <summary>The first tap has replaced the step. Nobody has read the new one yet, so the second must not accept the age.</summary>
    [Fact]
    public void Double_tap_on_next_does_not_skip_age()
    {
        using var device = OpenNewChildForm();
        device.Game.Game.Input.Type("Liv");
        device.Game.Wait(0.7);
        device.Game.Tap("next");
        device.Game.Wait(0.5);
        device.Game.Tap("next");
        device.Game.Wait(1);
        Assert.NotNull(device.Game.Game.Input.Find("plus"));
    }

    /// <summary>The other parent has just changed them on another computer, and the sync brings that while the dialog is open.</summary>
    [Theory]
    [InlineData("name", "Mila", "Mila 4")]
    [InlineData("age", "9", "Lia 9")]
    public void Dialog_keeps_newer_details_that_parent_did_not_edit(string field, string typed, string expected)
    {
        using var device = new FamilyTestDevice();
        device.PlayFirstSession(crowns: 1);
        var child = device.AddChild("Mia");
        device.OpenSettings();
        device.Tap("my-kids");
        device.Tap($"child {child.Id}");
        device.Tap("ProfileSettings.NameAndAge");
        device.WaitFor("save");
        device.Game.RunOnMainThread(() =>
        {
            child.Nickname = "Lia";
            child.Family = child.Family with { Birthday = ProfileExtensions.BirthdayOf(4, device.Game.TestTimeProvider.Today) };
            device.Children.Update(child);
            device.Game.Game.Scenes.All<TextField>().Single(one => one.GameObject.Name == field).Select();
        });
        device.Game.Game.Input.Type(typed);
        device.Game.Step();
        device.Tap("save");
        Assert.Equal(expected, $"{child.Nickname} {child.AgeOn(device.Game.TestTimeProvider.Today)}");
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(720, 1280)]
    public void Settings_pages_work_in_every_window_shape(int width, int height)
    {
        using var device = new FamilyTestDevice(shape: new SKSizeI(width, height));
        device.PlayFirstSession();
        device.Game.Wait(2);
        Save("title");
        device.Tap("who plays");
        Save("7-drawer");
        device.Tap("choose face");
        Save("7-drawer-face");
        // The close button leads back to the children, and only from there to the title.
        device.Tap("close");
        device.Tap("choose face");
        device.Tap("pizza");
        Assert.Equal("pizza", device.Children.Single().Family.EmoteId);
        device.Tap("settings");
        device.PassGate();
        device.WaitFor("my-kids");
        Save("13-settings-account");
        device.Tap("my-kids");
        device.Tap("new child");
        device.Game.Game.Input.Type("Liv");
        Save("4-new-name");
        device.Tap("next");
        Save("5-new-age");
        device.Tap("plus");
        device.Tap("next");
        Save("6-new-face");
        device.Tap("moose");
        device.WaitUntil(() => device.Children.Count == 2, "Liv");
        var liv = device.Children.Last();
        Save("14-settings-children");
        device.Tap($"child {liv.Id}");
        Save("15-settings-child");
        device.Tap("ProfileSettings.NameAndAge");
        Save("12-details");
        device.Tap("cancel");
        device.Tap("choose face");
        Save("15-settings-face");
        device.Tap("panda");
        Assert.Equal("panda", liv.Family.EmoteId);
        device.Tap("language");
        device.Tap("fi");
        Save("16-settings-language");
        Assert.Equal("fi", device.Services.Get<LocaleManager>().CurrentLocaleUI.CultureName);
        device.Tap("device");
        Assert.Equal("en", device.Services.Get<LocaleManager>().CurrentLocaleUI.CultureName);
        device.Tap("back");
        device.WaitForScene("Title");
        device.Restart();
        device.WaitForScene("IslandsOverview");
        Save("3-who-plays");
        device.Game.ExpectNoFailures();

        void Save(string name)
        {
            device.Game.Wait(1.5);
            device.Game.SavePicture($"settings-{name}-{width}");
        }
    }

    [Theory]
    [InlineData(6, 1280, 720)]
    [InlineData(10, 1280, 720)]
    [InlineData(10, 960, 720)]
    [InlineData(10, 720, 1280)]
    public void WhoPlays_scrolls_to_current_child(int count, int width, int height)
    {
        using var device = new FamilyTestDevice(shape: new SKSizeI(width, height));
        device.BeginToPlay();
        device.Game.RunOnMainThread(() =>
        {
            for (var i = 2; i <= count; i++)
                device.Children.Add(new Profile($"{i}", $"Child {i}", new ProfileMetadata { EmoteId = Avatars.Names[i] }));
            device.Children.Current = device.Children.Last();
        });
        device.Restart();
        device.WaitForScene("IslandsOverview");
        device.Game.Load("WhoPlays");
        device.Game.Wait(2);
        device.Game.SavePicture($"family-3-many-{count}-{width}");
        device.Tap("back");
        device.WaitForScene("Title");
        device.Tap("who plays");
        device.Game.Wait(1);
        device.Game.SavePicture($"family-7-many-{count}-{width}");
        device.Tap("settings");
        device.PassGate();
        device.Tap("my-kids");
        device.Game.Wait(1);
        device.Game.SavePicture($"family-14-many-{count}-{width}");
        device.Tap("back");
        device.WaitForScene("Title");
        device.Game.Load("WhoPlays");
        device.Tap($"child {count}");
        device.WaitForScene("OpeningFilm");
    }

    /// <summary>The account tells what another computer has changed, while a child taps its own face.</summary>
    [Theory]
    [InlineData("WhoPlays", true, false)]
    [InlineData("WhoPlays", false, false)]
    [InlineData("WhoPlays", true, true)]
    [InlineData("IslandsOverview", true, false)]
    [InlineData("IslandsOverview", false, false)]
    public void Face_takes_tap_while_account_sends_changes(string scene, bool isPressedBefore, bool isSiblingNew)
    {
        using var device = new FamilyTestDevice();
        device.PlayFirstSession();
        device.AddChild("Liv");
        var child = device.Children.First();
        device.Game.RunOnMainThread(() => device.Children.Current = device.Children.Last());
        device.Game.Load(scene);
        device.Game.Wait(2);
        var (input, face) = (device.Game.Game.Input, device.Game.Game.Input.Find($"child {child.Id}")!.Value);
        if (isPressedBefore) input.Press(face);
        device.Game.Step();
        device.Game.RunOnMainThread(() =>
        {
            if (isSiblingNew) device.Children.Add(new Profile("3", "Ole"));
            child.Nickname = "Mia";
            device.Children.Update(child);
        });
        device.Game.Step(2);
        if (!isPressedBefore) input.Press(face);
        device.Game.Step(2);
        Assert.Contains(device.Game.Game.Scenes.All<AvatarButton>(), button => button.Caption == "Mia");
        input.Release(face);
        device.Game.Until(() => child.Equals(device.Children.Current));
    }

    /// <summary>Each flower of a portrait window has its stem in the lawn, which ends 464 pixels above the lower edge.</summary>
    [Theory]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(7)]
    [InlineData(10)]
    [InlineData(13)]
    public void Flowers_stand_on_lawn_and_hide_no_face(int count)
    {
        using var device = new FamilyTestDevice(shape: new SKSizeI(720, 1280));
        device.BeginToPlay();
        device.Game.RunOnMainThread(() =>
        {
            device.Children.MakeRoomFor(count);
            for (var i = 2; i <= count; i++)
                device.Children.Add(new Profile($"{i}", $"Child {i}", new ProfileMetadata { EmoteId = Avatars.Names[i % 10] }));
        });
        device.Game.Load("WhoPlays");
        device.Game.Wait(1);
        device.Game.SavePicture($"family-3-lawn-{count:00}");
        var flowers = device.Game.Game.Scenes.All<ChildFlower>().ToArray();
        var faces = flowers.Select(flower => flower.GameObject.AllBelow<Control>().Single().ScreenPosition).ToArray();
        // The last flower adds a child, if there is room.
        Assert.Equal(Math.Max(count, Math.Min(count + 1, 10)), faces.Length);
        Assert.All(flowers, flower => Assert.InRange(1280 - flower.ScreenPosition.Y - flower.Height / 2, 100, 464));
        Assert.All(faces, face => Assert.Equal(1, faces.Count(other => System.Numerics.Vector2.Distance(face, other) < 140)));
    }

    [Fact]
    public void Settings_close_page_of_child_deleted_elsewhere()
    {
        using var device = new FamilyTestDevice();
        device.PlayFirstSession();
        device.Game.RunOnMainThread(() => device.Children.Add(new Profile("liv", "Liv")));
        device.OpenSettings();
        device.Tap("my-kids");
        device.Tap("child liv");
        device.Tap("choose face");
        device.WaitFor("panda");
        device.Game.RunOnMainThread(() => device.Children.Remove(device.Children.Get("liv")!));
        device.WaitFor("new child");
    }

    /// <summary>A sync removes the profile whose page was open before.</summary>
    [Fact]
    public void Settings_stay_on_other_page_when_profile_is_removed()
    {
        using var device = new FamilyTestDevice();
        device.PlayFirstSession();
        device.Game.RunOnMainThread(() => device.Children.Add(new Profile("liv", "Liv")));
        device.Game.RunOnMainThread(() => _ = device.Services.Get<Screens>().Show(new SettingsWithSimplePage()));
        device.Tap("my-kids");
        device.Tap("child liv");
        device.Tap("help");
        device.WaitFor("terms");
        device.Game.RunOnMainThread(() => device.Children.Remove(device.Children.Get("liv")!));
        device.Game.Wait(0.5);
        Assert.NotNull(device.Game.Game.Input.Find("terms"));
    }

    /// <summary>With a single profile, the islands would start the game at once, until the family has started it more often.</summary>
    [Theory]
    [InlineData(10, "Title")]
    [InlineData(11, "IslandsOverview")]
    public void Settings_return_to_islands_only_if_these_stay_open(int starts, string scene)
    {
        using var device = new FamilyTestDevice();
        device.BeginToPlay();
        device.Game.RunOnMainThread(() => device.Children.Add(new Profile("liv", "Liv")));
        device.Restart();
        device.WaitForScene("IslandsOverview");
        device.Tap("settings");
        device.PassGate();
        device.WaitFor("my-kids");
        device.Game.RunOnMainThread(() => device.Children.Remove(device.Children.Get("liv")!));
        device.Services.Get<LoginStore>().Data.StartCount = starts;
        device.Tap("back");
        device.WaitForScene("Title", "IslandsOverview", "OpeningFilm", "BeachChapter");
        device.Game.Wait(2);
        Assert.Equal(scene, device.Scene);
    }

    /// <summary>A parent opens the list of profiles, and hands the computer over.</summary>
    [Fact]
    public void WhoPlays_asks_for_adult_before_adding_child_later()
    {
        using var device = new FamilyTestDevice();
        device.PlayFirstSession();
        device.Tap("parents");
        device.PassGate();
        device.WaitForScene(nameof(WhoPlays));
        device.TestTimeProvider.Advance(TimeSpan.FromSeconds(30));
        device.Tap("new child");
        device.PassGate();
        device.WaitFor("next");
    }

    /// <summary>If the next scene fails to load, the settings are shown again instead of an empty screen.</summary>
    [Fact]
    public void Settings_reopen_when_next_scene_fails_to_load()
    {
        using var device = new FamilyTestDevice();
        device.PlayFirstSession();
        device.OpenSettings();
        device.WaitFor("my-kids");
        var failingSceneRedirect = new FailingSceneRedirect();
        device.Game.RunOnMainThread(() => device.Services.Bind(failingSceneRedirect).As<Scenes.ISceneRedirect>());
        device.Tap("back");
        device.WaitUntil(() => failingSceneRedirect.HasFailed, "the failed scene load");
        device.Tap("my-kids");
        device.Tap("back");
        device.WaitForScene("Title");
    }

    [Fact]
    public void New_child_form_can_be_skipped_before_first_game()
    {
        using var device = new FamilyTestDevice();
        device.WaitUntilLoaded();
        device.Game.RunOnMainThread(() => _ = device.Services.Get<ParentsNavigator>().GoToParents());
        device.PassGate();
        device.Tap("new child");
        device.WaitFor("skip");
        device.Game.Wait(1);
        device.Game.SavePicture("family-4-skip");
        device.Tap("skip");
        device.WaitForScene("OpeningFilm");
        Assert.Equal("Little Star", device.Children.Single().Nickname);
    }

    /// <summary>Two siblings first have to choose who plays.</summary>
    [Fact]
    public void Start_of_play_is_reported_when_child_is_chosen()
    {
        using var device = new FamilyTestDevice();
        device.WaitUntilLoaded();
        var mia = device.AddChild("Mia");
        device.AddChild("Tim");
        var starts = 0;
        device.Services.Get<StartReport>().GoingToGame += () => starts++;
        device.Game.RunOnMainThread(() => _ = device.Services.Get<FamilyNavigator>().GoToGame());
        device.WaitForScene("WhoPlays");
        Assert.Equal(0, starts);
        device.Tap($"child {mia.Id}");
        device.WaitForScene("OpeningFilm");
        Assert.Equal(1, starts);
    }

    [Fact]
    public void Clearing_local_data_removes_profiles_and_language()
    {
        using var device = new FamilyTestDevice { Arguments = ["--tester"] };
        device.Restart();
        device.Tap("AccountFound.Next");
        device.BeginToPlay();
        var child = device.Children.Single().Id;
        device.Game.RunOnMainThread(() => device.Services.Get<IProfileLanguage>().CultureName = "fi");
        device.Tap("testers");
        device.Tap("Family");
        device.Tap("clear local data");
        device.Tap("delete-profile");
        device.WaitForScene("FamilyIntro");
        device.WaitUntilLoaded();
        Assert.Empty(device.Children);
        Assert.Equal("en", device.Services.Get<LocaleManager>().CurrentLocaleUI.CultureName);
        Assert.True(device.Game.Game.Data.Flush());
        Assert.DoesNotContain(device.Game.Game.Data.Names("data"), name => name.Contains(child));
        device.BeginToPlay();
    }

    /// <summary>Profiles of the standalone product would prevent the whole profile list from being saved.</summary>
    [Fact]
    public void Debug_menu_adds_no_profile_that_family_can_not_store()
    {
        using var device = new FamilyTestDevice { Arguments = ["--tester"] };
        device.Restart();
        device.Tap("AccountFound.Next");
        device.BeginToPlay();
        var child = device.Children.Single();
        device.Tap("testers");
        device.Tap("Children");
        Assert.Null(device.Game.Game.Input.Find("new profile"));
        // If the last profile were deleted, a new one would replace it.
        device.Tap($"remove {child.Id}");
        device.Game.Wait(1);
        Assert.Equal(child, device.Children.Single());
        device.Game.ExpectNoFailures();
    }

    /// <summary>Another child may have taken over while the game was in the background. With one profile there is nothing to ask.</summary>
    [Fact]
    public void Quick_menu_opens_on_resume_only_with_several_children()
    {
        using var device = new FamilyTestDevice();
        device.PlayFirstSession();
        var star = device.Children.Single();
        device.Game.Load("BeachChapter");
        PutAwayAndBack();
        Assert.Empty(device.Services.Get<Screens>().Open);

        device.Game.RunOnMainThread(() => device.Children.Add(new Profile("liv", "Liv", new ProfileMetadata { EmoteId = "moose" })));
        var board = device.Game.Game.Scenes.Active;
        PutAwayAndBack();
        device.Game.SavePicture("family-quick-menu");
        device.Tap("back");
        Assert.Empty(device.Services.Get<Screens>().Open);
        PutAwayAndBack();
        device.Tap($"child {star.Id}");
        device.WaitUntil(() => device.Services.Get<Screens>().Open.Count == 0, "play");
        Assert.Same(board, device.Game.Game.Scenes.Active);
        PutAwayAndBack();
        device.Tap("child liv");
        device.WaitForScene("OpeningFilm");
        Assert.Equal("liv", device.Game.Game.Scenes.Find(nameof(ProfileContext))!.Services.Get<IProfile>().Id);
        PutAwayAndBack();
        Assert.Empty(device.Services.Get<Screens>().Open);

        void PutAwayAndBack()
        {
            device.Game.RunOnMainThread(() => device.Game.Game.SetSuspended(true));
            device.Game.Wait(1);
            device.Game.RunOnMainThread(() => device.Game.Game.SetSuspended(false));
            device.Game.Wait(2);
        }
    }

    /// <summary>Settings with one more page, which knows nothing of profiles.</summary>
    /// <summary>Opens the settings of a family with one child, and there the form for a new one, with the focus on its name.</summary>
    private static FamilyTestDevice OpenNewChildForm()
    {
        var device = new FamilyTestDevice();
        device.PlayFirstSession(crowns: 1);
        device.OpenSettings();
        device.Tap("my-kids");
        device.Tap("new child");
        device.WaitFor("next");
        device.Game.Wait(0.7);
        return device;
    }

    private sealed class SettingsWithSimplePage : SettingsPageController
    {
        public SettingsWithSimplePage() => AddTab("help", "help", () => new SettingsPage("Help", new SettingsRow("info", "terms", () => { })));
    }
}
