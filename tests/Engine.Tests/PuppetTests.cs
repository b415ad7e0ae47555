/*
 * Checks how the drawing, mood, outfit and opacity of a puppet combine into pixels, and that its
 * images are released. The constructor puts one doll at the world origin and steps the game once;
 * the tests then change its properties and sample colours through Look. Tests of painting without
 * a GPU compare a MemoryScreen, which holds what the running frames painted, with a snapshot taken
 * at the same moment.
 */
using SkiaSharp;

namespace Pawnhollow.Tests;

public sealed class PuppetTests : IDisposable
{
    private static readonly SKColor Red = new(255, 0, 0), Green = new(0, 255, 0), Blue = new(0, 0, 255), Pink = new(255, 0, 255);
    private static readonly SKColor Shadow = new(64, 64, 64), Nothing = SKColors.Black, White = SKColors.White;

    private readonly TestGame game = new();
    private readonly Puppet doll;

    public PuppetTests()
    {
        game.Add(new Camera());
        doll = game.Add(new Puppet("tests/doll"));
        game.Step();
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void Puppet_shows_face_of_its_mood_and_chosen_parts()
    {
        Assert.Equal([Red, Green, Blue, Nothing], Look((0, -20), (0, -60), (-30, -36), (0, -90)));
        doll.Mood = "happy";
        doll.Show("hat");
        doll.Show("arm-left", false);
        Assert.Equal([Red, White, Nothing, Blue], Look((0, -20), (0, -60), (-30, -36), (0, -90)));
        doll.Mood = "angry";
        // The face is green as at the start, and no failure is logged for this mood.
        Assert.Equal([Green], Look((0, -60)));
        game.ExpectNoFailures();
    }

    [Fact]
    public void PuppetRigs_Load_ignores_damaged_drawing_until_it_is_used()
    {
        // Loading ahead stays silent about the broken drawing. The failure appears only after the
        // doll uses it and a snapshot is taken.
        game.RunToEnd(() => game.Game.PuppetRigs.Load(["tests/doll", "tests/broken"]));
        game.ExpectNoFailures();
        doll.Drawing = "tests/broken";
        game.TakeSnapshot().Dispose();
        Assert.Contains("broken.svg", game.Failures.First());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Destroyed_puppet_releases_its_images(bool isMemoryLow)
    {
        game.Game.Display.Resize(160, 90);
        using var screen = new MemoryScreen(game.Game);
        game.Game.Display.Surface = screen;
        game.Step(5);
        var before = new HeapCensus(game.Game).Of<SKImage>();
        var clown = game.Add(new Puppet("tests/doll") { Outfit = "clown" });
        game.Step(5);
        // Proves that the clown really added images. Otherwise the final comparison would pass
        // without anything being released.
        Assert.True(new HeapCensus(game.Game).Of<SKImage>() > before);
        game.RunOnMainThread(clown.GameObject.Destroy);
        // Without a warning, the images may stay for a while, so 2500 steps of 0.001 let 2.5
        // seconds pass. With low memory, only 0.02 seconds pass and the warning must release them.
        game.Step(isMemoryLow ? 20 : 2500, 0.001);
        if (isMemoryLow) game.Game.WarnOfLowMemory();
        Assert.Equal(before, new HeapCensus(game.Game).Of<SKImage>());
    }

    [Fact]
    public void Outfit_covers_underlays_or_replaces_puppet_parts()
    {
        doll.Outfit = "clown";
        // At (-15, -20) the bare doll is red, but here nothing is drawn, so the outfit replaces
        // the body instead of only covering it. At (-35, -36) the blue arm lies above a white part
        // of the outfit.
        Assert.Equal([Pink, Nothing, Red, Green, White, Blue], Look((0, -20), (-15, -20), (0, -60), (-15, -60), (-35, -25), (-35, -36)));
        doll.Outfit = null;
        Assert.Equal([Red, Red], Look((0, -20), (-15, -20)));
        game.ExpectNoFailures();
    }

    [Fact]
    public void Mirrored_puppet_keeps_direction_of_its_shadow()
    {
        // The arm at x = -30 moves to x = 30 when mirrored, while the shadow stays at x = 25,
        // whether LooksLeft or a negative scale turns the doll.
        Assert.Equal([Blue, Nothing, Shadow, Nothing], Look((-30, -36), (30, -36), (25, 2), (-25, 2)));
        doll.LooksLeft = true;
        Assert.Equal([Nothing, Blue, Shadow, Nothing], Look((-30, -36), (30, -36), (25, 2), (-25, 2)));
        doll.LooksLeft = null;
        doll.GameObject.Scale = new(-1, 1);
        Assert.Equal([Nothing, Blue, Shadow, Nothing], Look((-30, -36), (30, -36), (25, 2), (-25, 2)));
    }

    [Fact]
    public void Puppet_fades_as_one_layer_and_takes_colours_of_side()
    {
        doll.Outfit = "clown";
        // Blue at half opacity over black gives 128. If the parts faded one by one, the white
        // below would add about 64 to red and green.
        doll.Opacity = 0.5f;
        // The arm covers a white part of the outfit. That must not shine through, because the puppet fades as one layer.
        Assert.Equal(new SKColor(0, 0, 128), Look((-35, -36))[0]);
        doll.Opacity = 1;
        doll.Outfit = null;
        doll.Colours = "yellow";
        Assert.Equal(new SKColor(255, 255, 0), Look((0, -20))[0]);
    }

    [Fact]
    public void Moving_puppet_is_drawn_at_exact_position_without_GPU()
    {
        using var screen = new MemoryScreen(game.Game);
        game.Game.Display.Surface = screen;
        doll.Opacity = 0.5f;
        for (var i = 0; i < 4; i++)
        {
            // Moves 40 pixels between frames, and the third frame turns the doll as well. A single
            // step must be enough to show the new place.
            doll.GameObject.Position = new(i * 0.5f, 0);
            if (i == 2) doll.LooksLeft = true;
            game.Step();
            using var seen = screen.Snapshot();
            using var exact = game.TakeSnapshot();
            Assert.Equal(0, exact.Difference(seen, 2));
        }
        // Detaches the screen, which is disposed at the end of this method, while the game lives
        // on until Dispose.
        game.Game.Display.Surface = null;
    }

    /// <summary>Without a GPU, other threads paint the puppet. A half-painted one must never be visible.</summary>
    [Fact]
    public void Puppet_mood_changes_within_four_frames_without_GPU()
    {
        using var screen = new MemoryScreen(game.Game);
        game.Game.Display.Surface = screen;
        for (var i = 0; i < 40; i++)
        {
            // The mood alternates and the hat shows in one round of three, so the combinations
            // repeat after six rounds and the mood differs from the round before.
            doll.Mood = i % 2 == 0 ? "happy" : Moods.Calm;
            doll.Show("hat", i % 3 == 0);
            game.Step(4);
            using var seen = screen.Snapshot();
            using var exact = game.TakeSnapshot();
            Assert.Equal(0, exact.Difference(seen, 2));
        }
        game.Game.Display.Surface = null;
    }

    [Theory]
    [InlineData("tests/nobody", null, "tests/nobody.svg")]
    [InlineData("tests/broken", null, "tests/broken.svg")]
    [InlineData("tests/doll", "pirate", "outfits/outfit-doll.svg")]
    public void Missing_or_broken_puppet_file_is_logged_once(string drawing, string? outfit, string file)
    {
        doll.Drawing = drawing;
        doll.Outfit = outfit;
        // Something must still be drawn at the body, even if the drawing itself is missing.
        Assert.NotEqual(Nothing, Look((0, -20))[0]);
        Assert.Contains(game.Failures, line => line.Contains(file));
        var lines = game.Failures.Count();
        // More frames with the same missing file must not add lines to the log.
        game.Step(3);
        Assert.Equal(lines, game.Failures.Count());
    }

    /// <summary>Returns the colours at the given points of the drawing.</summary>
    private SKColor[] Look(params (float X, float Y)[] points)
    {
        using var look = game.TakeSnapshot();
        // Points are pixels relative to the doll's place at (640, 360), with y growing downwards,
        // so (0, -20) reads pixel (640, 340).
        return [.. points.Select(point => look[640 + (int)point.X, 360 + (int)point.Y])];
    }
}
