/*
 * Goes through screens and cards in four languages and gathers texts that do not fit or are too
 * pale. The tests bring a game to a screen and call Read, which measures contrast once and then
 * tries each language in each window. Cards are checked one by one on a canvas of their own,
 * without Read. Faults are collected and asserted at the end, so one run names them all.
 */
using Pawnhollow.Backend;
using Pawnhollow.Content;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.Localisation;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>What stands on the screens between the sheets can be read in every language and in every window.</summary>
public sealed class LetterTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    /// <summary>
    /// The first language and the first window are those that Read returns to, so their place in
    /// the lists matters. Four of each make 16 layouts per call.
    /// </summary>
    private static readonly string[] Languages = ["en", "fi", "fr", "nb"];

    /// <summary>The last one is half a screen.</summary>
    private static readonly (int Width, int Height)[] Windows = [(1280, 720), (960, 720), (720, 1280), (960, 1040)];

    /// <summary>
    /// A set keeps a fault that turns up twice only once, and the message comes out sorted.
    /// </summary>
    private readonly SortedSet<string> faults = [];

    /// <summary>The game itself names children who have no name, so their names are never cut off.</summary>
    [Fact]
    public void AFamilyOfNamelessChildrenReadsItsNames()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.Game.Load("Title");
        // ToArray switches through the languages right here. Left lazy, the query would do so only
        // inside the loop below, which also needs an index.
        var names = Languages.Select(language =>
        {
            computer.Game.Do(() => computer.Services.Get<LocaleManager>().SetLocaleUI(language));
            return computer.Services.Get<Texts>().Get("default_child_profile_name");
        }).ToArray();
        computer.Game.Do(() =>
        {
            while (computer.Children.Count < 6)
            {
                // The names take turns: child number 5 gets names[5 % 4], the Finnish one, and the
                // sixth face.
                var number = computer.Children.Count;
                computer.Children.Add(new Profile($"nameless-{number}", names[number % names.Length], new ProfileMetadata { EmoteId = Faces.Names[number] }));
            }
        });
        foreach (var scene in new[] { nameof(IslandsOverview), nameof(WhoPlays), nameof(Launchpad), nameof(AppsHub) })
        {
            computer.Game.Load(scene);
            computer.Game.Wait(2);
            Read(computer.Game, scene);
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void AParentWithoutAnAccountReadsWhatOneIsGoodFor()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.PlayADay();
        computer.OpenSettings();
        computer.WaitFor("new-account");
        computer.Game.Wait(1);
        Read(computer.Game, "settings");
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>A child of six reads most of what a school asks.</summary>
    [Fact]
    public void APupilReadsTheWayIn()
    {
        using var computer = new SchoolComputer(fixture.Services);
        Read("Student");
        computer.LogIn(UserType.Student, "Leo");
        Read("code");
        computer.Game.Wait(1);
        computer.Type("crab1");
        computer.Tap("join");
        Read("this is me");
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm");
        computer.Restart();
        Read("play");
        Assert.True(faults.Count == 0, string.Join('\n', faults));

        // This local function hides the method of the same name, which is why it calls this.Read.
        // It waits for the control first, so that the right screen is measured.
        void Read(string control)
        {
            computer.WaitFor(control);
            computer.Game.Wait(1.5);
            this.Read(computer.Game, control);
        }
    }

    /// <summary>The large card says what its piece does. In a smaller window it is smaller as a whole.</summary>
    [Fact]
    public void EveryCardCanBeRead()
    {
        using var game = new TestGame(AllContent.Install);
        game.Load("BeachChapter");
        var table = game.Add(new Canvas("Table"));
        foreach (var language in Languages)
        {
            // The language is set before the views are made, so each card is built with texts of
            // that language.
            game.Do(() => game.Game.Services.Get<LocaleManager>().SetLocaleUI(language));
            foreach (var card in game.Game.Content.All<Item>().OfType<Card>())
            {
                var view = new CardView { Card = card }.At(Anchor.Middle);
                game.Do(() => table.Add(view));
                game.Wait(0.1);
                faults.UnionWith(Papers.FindMisfits(table.Thing, game.Game).Select(fault => $"{language}: {fault}"));
                // The card goes before the next one comes, so a misfit found on the table belongs
                // to the card just added.
                game.Do(view.Thing.Destroy);
                game.Step();
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private void Read(TestGame game, string where)
    {
        faults.UnionWith(Contrast.FindPale(game.Game.Scenes.All<Canvas>().Select(canvas => canvas.Thing), game.Game).Select(pale => $"{where}: {pale}"));
        var locales = game.Game.Services.Get<LocaleManager>();
        foreach (var language in Languages)
        {
            game.Do(() => locales.SetLocaleUI(language));
            foreach (var (width, height) in Windows)
            {
                game.Game.Display.Resize(width, height);
                game.Wait(0.2);
                // The canvases are looked up again for each layout. The array is needed because
                // the faults are counted first and then added.
                var found = game.Game.Scenes.All<Canvas>().SelectMany(canvas => Papers.FindMisfits(canvas.Thing, game.Game)).ToArray();
                // A picture is saved only for a layout with faults, for example
                // letters-settings-fi-960x720.
                if (found.Length > 0) game.Save($"letters-{where}-{language}-{width}x{height}");
                faults.UnionWith(found.Select(fault => $"{where}, {language}, {width} x {height}: {fault}"));
            }
        }
        // Callers go on tapping in the same game, so it gets back English and 1280 x 720 and a
        // moment to settle.
        game.Do(() => locales.SetLocaleUI(Languages[0]));
        game.Game.Display.Resize(Windows[0].Width, Windows[0].Height);
        game.Wait(0.2);
    }
}
