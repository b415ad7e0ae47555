using System.Numerics;
using Pawnhollow.Content;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

public sealed class TitleTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install);

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(720, 1280)]
    [InlineData(2400, 1000)]
    [InlineData(900, 900)]
    public void Play_button_starts_story_in_every_window_shape(int width, int height)
    {
        Open(width, height);
        game.SavePicture($"title-{width}x{height}");
        game.Tap("play");
        game.WaitForExternal(() => game.Game.Scenes.Active!.Name == nameof(OpeningFilm));
    }

    /// <summary>
    /// The button that leaves the film appears by itself at the end. After that, the title leads straight to the chapter.
    /// </summary>
    [Fact]
    public void Opening_film_is_shown_only_once()
    {
        game.Load(nameof(Title));
        game.Wait(0.5);
        game.Tap("play");
        game.WaitForExternal(() => game.Game.Scenes.Active!.Name == nameof(OpeningFilm));
        game.Wait(20);
        Assert.Null(game.Game.Input.Find("go on"));
        game.Wait(6);
        game.SavePicture("opening");
        game.Tap("go on");
        game.WaitForExternal(() => game.Game.Scenes.Active!.Name == nameof(BeachChapter));
        game.Load(nameof(Title));
        game.Wait(0.5);
        game.Tap("play");
        game.WaitForExternal(() => game.Game.Scenes.Active!.Name == nameof(BeachChapter));
    }

    /// <summary>
    /// When another app chooses the profile, as in the family product, the title has a button that leads to that app's parent area.
    /// </summary>
    [Fact]
    public void Title_links_to_parent_area_of_app_that_chooses_profile()
    {
        var family = new Family();
        using var inside = new TestGame(game => game.Services.Bind<IAppContextServiceLayer>().From(family), AllContent.Install);
        inside.Load(nameof(Title));
        inside.Wait(0.5);
        inside.SavePicture("title-family");
        Assert.Null(inside.Game.Input.Find("who plays"));
        inside.Tap("parents");
        Assert.Equal(1, family.Visits);
        inside.ExpectNoFailures();
    }

    /// <summary>An impatient child taps the button again and again.</summary>
    [Fact]
    public void Repeated_taps_on_play_button_start_story_once()
    {
        game.Load(nameof(Title));
        game.Wait(0.5);
        TapWildly("play");
        game.WaitForExternal(() => game.Game.Scenes.Active!.Name == nameof(OpeningFilm));
        game.Wait(1);
        game.Tap(new System.Numerics.Vector2(200, 300));
        game.Wait(1.1);
        TapWildly("go on");
        game.WaitForExternal(() => game.Game.Scenes.Active!.Name == nameof(BeachChapter));
        game.Wait(1);
        Assert.Single(game.Game.Scenes.Loaded, scene => scene.Name == nameof(BeachChapter));
        Assert.Single(game.Lines, line => line.Message.Contains("Click Story Mode"));
    }

    /// <summary>Two taps, up to a second apart or by two fingers at once, open only one scene.</summary>
    [Theory]
    [InlineData("play", "play")]
    [InlineData("play", "match")]
    [InlineData("match", "play")]
    public void Two_taps_on_title_open_only_one_scene(string first, string second)
    {
        var scenes = game.Game.Services.Get<Scenes.SceneSystem>();
        var turns = 0;
        game.Load(nameof(Title));
        game.Tap("play");
        Arrive("The first touch");
        // The primary button plays its animation for 21 frames before it acts.
        foreach (var gap in new[] { -1, 0, 1, 9, 17, 18, 19, 20, 21, 22 })
        {
            game.Load(nameof(Title));
            var (one, other) = (game.Game.Input.Find(first)!.Value, game.Game.Input.Find(second)!.Value);
            game.Game.Input.Press(one, 1);
            if (gap < 0) game.Game.Input.Press(other, 2);
            game.Step();
            game.Game.Input.Release(one, 1);
            if (gap >= 0)
            {
                game.Step(gap);
                game.Game.Input.Press(other, 2);
            }
            game.Game.Input.Release(other, 2);
            Arrive($"{gap} frames apart");
        }

        void Arrive(string touches)
        {
            game.WaitForExternal(() => game.Game.Scenes.Active!.Name != nameof(Title) && scenes.LoadingQueue.Count == 0 && game.Game.Display.Cover is null);
            game.Wait(1);
            Assert.True(Ways() == ++turns, $"{touches}: {Ways()} ways after {turns} turns");
        }

        int Ways() => game.Events.Count(line => line.StartsWith("Click Story Mode") || line.StartsWith("Click Arena Mode"));
    }

    private void TapWildly(string name)
    {
        var place = game.Game.Input.Find(name)!.Value;
        for (var i = 0; i < 6; i++)
        {
            game.Game.Input.Press(place);
            game.Game.Input.Release(place);
            if (i > 2) game.Step();
        }
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(720, 1280)]
    public void Match_button_asks_first_until_story_has_begun(int width, int height)
    {
        Open(width, height);
        game.SavePicture($"title-match-{width}x{height}");
        game.Tap("match");
        game.Wait(1);
        game.SavePicture($"first-match-{width}x{height}");
        // After any change of the window size, nothing covers the primary button.
        foreach (var (otherWidth, otherHeight) in new[] { (960, 720), (720, 1280), (1280, 720), (1140, 720), (width, height) })
        {
            game.Game.Display.Resize(otherWidth, otherHeight);
            game.Step(2);
            Assert.All([-80, 0, 80], aside =>
                Assert.Equal("play", game.Game.Input.FindArea(game.Game.Input.Find("play")!.Value + new Vector2(aside, 0))?.GameObject.Name));
        }
        // Closing the dialog changes nothing, and it can be opened again.
        game.Press(Key.Escape);
        game.Wait(0.6);
        Assert.Null(game.Game.Input.Find("play a match"));
        game.Tap("match");
        game.Wait(1);
        game.Tap("play a match");
        game.WaitForExternal(() => game.Game.Scenes.Active!.Name == "Versus");
        game.Wait(1);
        game.Tap("home");
        game.WaitForExternal(() => game.Game.Scenes.Active!.Name == "Title");
        game.Wait(1);
        game.Tap("match");
        game.Wait(1);
        game.Tap("play");
        game.WaitForExternal(() => game.Game.Scenes.Active!.Name == nameof(OpeningFilm));
        game.Load("Title");
        game.Wait(1);
        game.Tap("match");
        game.WaitForExternal(() => game.Game.Scenes.Active!.Name == "Versus");
    }

    /// <summary>Impatient children tap until the match appears. The strongest rivals stand in the place of the button then.</summary>
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    public void First_match_after_repeated_taps_is_against_pawn(int width, int height)
    {
        Open(width, height);
        game.Tap("match");
        game.Wait(1);
        var play = game.Game.Input.Find("play a match")!.Value;
        for (var taps = 0; taps < 8; taps++)
        {
            game.Tap(play);
            game.Wait(0.3);
        }
        game.WaitForExternal(() => game.Game.Scenes.Active!.Name == "Versus");
        Assert.Equal("rival-pawn", game.Game.Scenes.Active!.Services.Get<MultiplayerSettings>().Challenger!.Name);
    }

    private void Open(int width, int height)
    {
        game.Game.Display.Resize(width, height);
        game.Load("Title");
        game.WaitForExternal(() => game.Game.Scenes.Active!.All<CharacterElement>().All(characterElement => characterElement.IsShown));
        game.Wait(1.5);
    }

    private sealed class Family : IAppContextServiceLayer
    {
        public int Visits { get; private set; }

        public bool ShowParentAreaButton => true;

        public bool OverrideParentAreaButton => true;

        public bool ShowProfileSessionMenu => false;

        public bool UsesExternalProfile => true;

        public bool IsRequestRateAppEnabled => false;

        public void GoToParentArea() => Visits++;

        public Task<bool> RequestRateApp() => Task.FromResult(false);
    }
}
