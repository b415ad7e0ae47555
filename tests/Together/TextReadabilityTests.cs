/*
 * Drives family, school and standalone games to screens with much text and collects what is wrong
 * there as messages in one set, which each test expects to be empty at its end. Most tests go
 * through the private Read, which checks contrast once and then looks for misfits in each
 * combination of language and window size. The card test instead checks one card at a time on a
 * canvas of its own. Because the asserts come last, one run reports the faults of all its screens
 * together.
 */
using Pawnhollow.Content;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.Localisation;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>
/// Texts on screens fit and have enough contrast, in every language and at every window size. Sheets are checked elsewhere.
/// </summary>
public sealed class TextReadabilityTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    /// <summary>
    /// Filled by Read and by the card test. Equal messages merge, and xUnit creates a new instance
    /// for each test, so every test starts with an empty set.
    /// </summary>
    private readonly SortedSet<string> faults = [];

    /// <summary>The game itself gives these names to profiles without a name, so they must never be cut off.</summary>
    [Fact]
    public void Default_profile_names_are_readable_on_all_screens()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.Game.Load("Title");
        // ToArray makes the language switches happen here, each just before its lookup. A lazy
        // query would switch the language again whenever a name is used below.
        var names = SheetReader.Languages.Select(language =>
        {
            device.Game.RunOnMainThread(() => device.Services.Get<LocaleManager>().SetLocaleUI(language));
            return device.Services.Get<Texts>().Get("default_child_profile_name");
        }).ToArray();
        device.Game.RunOnMainThread(() =>
        {
            // Fills the list up to six and repeats names when there are fewer languages than
            // places. With one child present and three languages, numbers 1 to 5 would get names
            // 1, 2, 0, 1, 2.
            for (var number = device.Children.Count; number < 6; number++)
                device.Services.Get<ProfileCreator>().Add(new ProfileInput(names[number % names.Length], 6, Avatars.Names[number]));
        });
        foreach (var scene in new[] { nameof(IslandsOverview), nameof(WhoPlays), nameof(Launchpad), nameof(AppsHub) })
        {
            device.Game.Load(scene);
            device.Game.Wait(2);
            device.Game.SavePicture($"default-names-{scene}");
            Read(device.Game, scene);
        }
        // Without this, the test could pass with profiles missing, because names that are not on
        // the screen cause no faults.
        Assert.Equal(6, device.Children.Count);
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void Account_offer_in_settings_is_readable_in_all_languages()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.PlayFirstSession();
        device.OpenSettings();
        device.WaitFor("Account.Create");
        device.Game.Wait(1);
        Read(device.Game, "settings");
        // Assigning the only child to a parent brings up the other offer when the settings are
        // opened again.
        device.Game.RunOnMainThread(() => device.Children.Single().AssignTo("parent-eva"));
        device.Game.Load("Title");
        device.OpenSettings();
        // The title is looked up in the current language, which works because Read has returned to
        // the first one.
        device.WaitUntil(() => device.Game.Game.Scenes.All<Label>().Any(label => label.Text == device.Services.Get<Texts>().Get("Account.LoginEnded.Title")),
            "the other offer");
        device.Game.Wait(1);
        Read(device.Game, "settings after the end of a login");
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void Question_after_login_and_later_offers_are_readable()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.PlayFirstSession(crowns: 12);
        // Single also ensures that there is just one child so far, so the three added below make
        // four.
        device.Game.RunToEnd(() => device.Services.Get<FamilyProfileEditor>().Change(device.Children.Single(), new ProfileInput("Anna", 6, "")));
        foreach (var name in new[] { "Mia", "Oskar", SheetSamples.LongName }) device.AddChild(name);
        device.Game.RunOnMainThread(() => device.Children.Last().AssignTo("parent-other"));
        device.BrowserDriver.Name = "Eva Lind";
        // The result is discarded and the test goes on, because the login leads to a question that
        // the taps below must answer.
        device.Game.RunOnMainThread(() => _ = device.Services.Get<LoginMenu>().Open(AuthenticationChoice.Login));
        device.WaitFor("Login.OnlyHere.None");
        device.Tap(device.Children.First().Id);
        device.Game.Wait(1);
        device.Game.SavePicture("children-after-login");
        Read(device.Game, "question");
        device.Tap("Login.OnlyHere.None");
        device.OpenSettings();
        device.WaitUntil(() => device.Game.Game.Scenes.All<Label>().Any(label => label.Text == device.Services.Get<Texts>().Get("Account.SomeOnlyHere")),
            "the status of the account");
        Read(device.Game, "account with children who are only here");
        device.Tap("my-kids");
        device.Tap($"child {device.Children.First().Id}");
        device.WaitFor("Account.Add");
        device.Game.SavePicture("child-only-here");
        Read(device.Game, "page of a child who is only here");
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>A six-year-old reads most of the texts of the school login.</summary>
    [Fact]
    public void School_login_texts_are_readable_in_all_languages()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        Read("Student");
        device.LogIn(UserType.Student, "Leo");
        Read("code");
        device.Game.Wait(1);
        device.Type("crab1");
        device.Tap("join");
        Read("this is me");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        device.Restart();
        Read("play");
        device.LogOutPupil();
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        // The login has to expire before the restart, so that the new start finds it ended and
        // shows the teacher's message.
        device.ExpireStoredLogin(isRefused: true);
        device.Restart();
        device.WaitForText("Login.Ended.Teacher");
        Read("Student");
        Assert.True(faults.Count == 0, string.Join('\n', faults));

        // Hides the method of the same name inside this test, which is why the call below needs
        // "this". The name of the awaited control also labels the faults.
        void Read(string control)
        {
            device.WaitFor(control);
            device.Game.Wait(1.5);
            this.Read(device.Game, control);
        }
    }

    /// <summary>The board of the main menu scrolls then, and its scroll bar needs room beside the names.</summary>
    [Fact]
    public void Main_menu_with_full_board_leaves_names_readable()
    {
        using var device = new SchoolTestDevice(null);
        device.WaitForScene("MainMenu");
        // This device has no services, so the pupils are added locally. The loop counts again
        // after each one and stops at 26, including those already there.
        device.Game.RunOnMainThread(() =>
        {
            while (device.Children.Count < 26) device.Services.Get<PupilEditor>().AddLocal("Konstantin", Avatars.Names[0]);
        });
        device.Game.Wait(1);
        Read(device.Game, "main menu");
        // Names side by side are at least a letter's width apart.
        var names = device.Game.Game.Scenes.All<Label>()
            .Where(label => label.Canvas is not null && label.PreferredWidth > 0 && label.GameObject.FindAbove<VirtualizedList>() is not null)
            .Take(2).ToArray();
        // Screen positions are the middles of the labels, so two names of equal width need one
        // full width between them, plus 12 units. For a width of 120 that is at least 132. The
        // upper limit fails the test if the two labels are not neighbours.
        Assert.InRange((names[1].ScreenPosition.X - names[0].ScreenPosition.X) / names[0].Canvas!.PixelsPerUnit, names[0].PreferredWidth + 12, 200);
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>One window size is enough: in a smaller window the whole card is scaled down.</summary>
    [Fact]
    public void Card_texts_fit_on_their_cards_in_all_languages()
    {
        using var game = new TestGame(AllContent.Install);
        game.Load("BeachChapter");
        // A separate canvas keeps the texts of the chapter itself out of the check.
        var table = game.Add(new Canvas("Table"));
        foreach (var language in SheetReader.Languages)
        {
            game.RunOnMainThread(() => game.Game.Services.Get<LocaleManager>().SetLocaleUI(language));
            foreach (var card in game.Game.Content.All<Item>().OfType<Card>())
            {
                var view = new CardView { Card = card }.At(Anchor.Middle);
                game.RunOnMainThread(() => table.Add(view));
                game.Wait(0.1);
                faults.UnionWith(TextOverflowCheck.FindMisfits(table.GameObject, game.Game).Select(fault => $"{language}: {fault}"));
                // The old card must be gone before the next one is added at the same place, or
                // both would be checked together.
                game.RunOnMainThread(view.GameObject.Destroy);
                game.Step();
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private void Read(TestGame game, string where)
    {
        // Runs before the loops, so contrast is judged in the language and window size that are
        // current when the method is called.
        faults.UnionWith(Contrast.FindLowContrast(game.Game.Scenes.All<Canvas>().Select(canvas => canvas.GameObject), game.Game)
            .Select(pale => $"{where}: {pale}"));
        var locales = game.Game.Services.Get<LocaleManager>();
        foreach (var language in SheetReader.Languages)
        {
            game.RunOnMainThread(() => locales.SetLocaleUI(language));
            foreach (var (width, height) in SheetReader.Windows)
            {
                game.Game.Display.Resize(width, height);
                // Gives the layout time to follow the new language and size before anything is
                // measured.
                game.Wait(0.2);
                // The search is lazy and its result is used twice below, so ToArray keeps it from
                // running again after the picture is taken.
                var found = game.Game.Scenes.All<Canvas>().SelectMany(canvas => TextOverflowCheck.FindMisfits(canvas.GameObject, game.Game)).ToArray();
                if (found.Length > 0) game.SavePicture($"letters-{where}-{language}-{width}x{height}");
                faults.UnionWith(found.Select(fault => $"{where}, {language}, {width} x {height}: {fault}"));
            }
        }
        // Callers go on tapping and looking up texts afterwards, and the next reading should begin
        // in the same state as this one.
        game.RunOnMainThread(() => locales.SetLocaleUI(SheetReader.Languages[0]));
        game.Game.Display.Resize(SheetReader.Windows[0].Width, SheetReader.Windows[0].Height);
        game.Wait(0.2);
    }
}
