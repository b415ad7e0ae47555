using System.Numerics;
using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>The film for parents: playback, subtitles and the skip button.</summary>
public sealed class VideoScreenTests : IDisposable
{
    private readonly FamilyTestDevice device = new();
    private double length;

    private TestGame Game => device.Game;

    /// <summary>Saves pictures in the folder "film", to check by eye whether the film is fun.</summary>
    [Fact]
    public void VideoScreen_plays_parents_film_with_sound_and_subtitles()
    {
        Open(new VideoScreen());
        var read = new List<string>();
        var hasMusic = false;
        for (var part = 1; length == 0; part++)
        {
            Game.Wait(0.5);
            Game.SavePicture($"film/{part / 2:00}-{part % 2 * 5}");
            Assert.Equal(length == 0, Game.Game.Display.KeepScreenOn);
            hasMusic |= Game.PlayedSounds.Any(one => one is { Sound.Name: "music/title", HasEnded: false, Volume: > 0.3f });
            if (Words is { } words && read.LastOrDefault() != words) read.Add(words);
        }
        Assert.InRange(length, 30, 31);
        Assert.True(hasMusic);
        Assert.Equal(8, read.Count);
        Assert.Equal(("Let’s begin with one little king.", "The flowers show where he may go.\nNobody has to read."), (read[1], read[2]));
        Game.ExpectNoFailures();
    }

    /// <summary>With a mouse, the skip button is always available. On a touch screen it appears after two taps with four fingers.</summary>
    [Fact]
    public void VideoScreen_skip_button_needs_mouse_or_four_fingers()
    {
        Open(new VideoScreen());
        Game.Wait(1);
        var skip = Game.Game.Input.Find("skip")!.Value;
        TouchWithFingers(1);
        Game.Wait(1);
        Game.Tap(new Vector2(640, 360));
        Assert.NotNull(Game.Game.Input.Find("skip"));
        TouchWithFingers(3);
        TouchWithFingers(8);
        TouchWithFingers(2);
        Game.Wait(0.5);
        Game.SavePicture("film/by-finger");
        Touch(skip);
        Game.Wait(1);
        Assert.Equal(0, length);
        TouchWithFingers(4);
        Game.Wait(0.5);
        Touch(skip);
        Game.Wait(1);
        Assert.InRange(length, 5, 10);
        Assert.False(Game.Game.Display.KeepScreenOn);
        Assert.Matches("^Video Skipped .*30\\.00.* [5-9]\\.[0-9]{2}\\D*\nView Video .*parents",
            string.Join('\n', Game.Events.Where(told => told.Contains("Video", StringComparison.Ordinal))));
        Game.ExpectNoFailures();
    }

    /// <summary>The film ends at once because it has no source, or another scene is loaded during playback.</summary>
    [Fact]
    public void VideoScreen_lets_screen_turn_off_after_it_closes()
    {
        Open(new VideoScreen(new VideoSettings()));
        Game.Until(() => length > 0, 1);
        Open(new VideoScreen());
        Game.Wait(2);
        Assert.True(Game.Game.Display.KeepScreenOn);
        Game.Load("Title");
        Game.Wait(0.5);
        Assert.False(Game.Game.Display.KeepScreenOn);
        Assert.False(Game.Game.Clock.IsPaused);
        Game.ExpectNoFailures();
    }

    [Theory]
    [InlineData(1024, 768, "fr")]
    [InlineData(720, 1280, "fr")]
    [InlineData(1720, 720, "fi")]
    public void VideoScreen_subtitles_fit_every_window_shape(int width, int height, string language)
    {
        device.WaitUntilLoaded();
        Game.RunOnMainThread(() => device.Services.Get<Localisation.LocaleManager>().SetLocaleUI(language));
        Game.Game.Display.Resize(width, height);
        Open(new VideoScreen());
        foreach (var second in (int[])[2, 9, 18, 29])
        {
            Game.Until(() => Game.Game.Scenes.All<CutsceneVideo>().Single().Elapsed >= second, 15);
            Game.SavePicture($"film/{width}-{second}");
            var words = Game.Game.Scenes.All<SubtitleDisplayer>().Single();
            var half = words.Size / 2 * Game.Game.Display.CanvasScale;
            Assert.InRange(words.ScreenPosition.X, half.X, width - half.X);
            Assert.InRange(words.ScreenPosition.Y, half.Y, height - half.Y);
        }
    }

    public void Dispose() => device.Dispose();

    private string? Words => Game.Game.Scenes.All<SubtitleDisplayer>().FirstOrDefault(one => one.IsActive)?.Elements.OfType<Label>().Single().Text;

    private void Open(VideoScreen film)
    {
        device.WaitUntilLoaded();
        Game.RunOnMainThread(() => _ = Watch());

        async Task Watch()
        {
            var start = Game.Game.Clock.RealTime;
            await device.Services.Get<Framework.Screens>().Show(film);
            length = Game.Game.Clock.RealTime - start;
        }
    }

    private void Touch(Vector2 point)
    {
        Game.Game.Input.Press(point, 1);
        Game.Step();
        Game.Game.Input.Release(point, 1);
        Game.Step();
    }

    /// <summary>Touches the screen with this number of fingers, almost at the same time.</summary>
    private void TouchWithFingers(int fingers)
    {
        for (var finger = 1; finger <= fingers; finger++)
        {
            Game.Game.Input.Press(new Vector2(200 + 90 * finger, 400), finger);
            if (finger % 2 == 0) Game.Step();
        }
        Game.Wait(0.3);
        for (var finger = 1; finger <= fingers; finger++) Game.Game.Input.Release(new Vector2(200 + 90 * finger, 400), finger);
        Game.Wait(0.3);
    }
}
