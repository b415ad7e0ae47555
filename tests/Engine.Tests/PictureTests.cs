/*
 * Checks how pictures reach the screen through sprites: pivots, palettes, placeholders, encoded
 * bytes and loading in the background. The tests add sprites to a game whose camera the
 * constructor set up, take a snapshot and compare single pixels. The world origin appears at pixel
 * (640, 360) and one unit is 80 pixels, so a sprite at (1, 0) has its pivot at (720, 360).
 */
using SkiaSharp;

namespace Pawnhollow.Tests;

public sealed class PictureTests : IDisposable
{
    private static readonly SKColor Red = new(255, 0, 0), Green = new(0, 255, 0), Blue = new(0, 0, 255), Yellow = new(255, 255, 0);

    private readonly TestGame game = new();

    public PictureTests() => game.Add(new Camera());

    public void Dispose() => game.Dispose();

    [Fact]
    public void Svg_group_is_drawn_around_its_pivot_in_its_colours()
    {
        game.Add(new Sprite("tests/squares#red"));
        game.Add(new Sprite("tests/squares#green")).GameObject.Position = new(1, 0);
        using var look = game.TakeSnapshot();
        Assert.Equal([Red, Red, SKColors.Black], [look[640, 360], look[621, 341], look[618, 360]]);
        Assert.Equal([Blue, Green, SKColors.Black], [look[725, 365], look[750, 390], look[718, 358]]);
        game.ExpectNoFailures();
    }

    [Fact]
    public void Palette_changes_colours_only_for_sprite_that_names_it()
    {
        game.Add(new Sprite("tests/squares#red@yellow"));
        game.Add(new Sprite("tests/squares#red")).GameObject.Position = new(1, 0);
        using var look = game.TakeSnapshot();
        Assert.Equal([Yellow, Red], [look[640, 360], look[720, 360]]);
    }

    [Theory]
    [InlineData("tests/missing", "tests/missing.svg")]
    [InlineData("tests/squares#missing", "tests/squares.svg")]
    [InlineData("tests/broken#open", "tests/broken.svg")]
    [InlineData("tests/squares@missing", "palettes/missing.txt")]
    public void Missing_or_broken_picture_is_logged_and_has_placeholder(string picture, string file)
    {
        game.Add(new Sprite(picture));
        using var look = game.TakeSnapshot();
        Assert.NotEqual(SKColors.Black, look[640, 330]);
        // One line must name both the file and the picture as the sprite asked for it. Backslashes
        // are replaced because paths in the log depend on the platform.
        Assert.Contains(game.Failures, line => line.Replace('\\', '/').Contains(file) && line.Contains(picture));
    }

    [Fact]
    public void Picture_read_from_bytes_is_drawn_around_its_middle()
    {
        using var bitmap = new SKBitmap(40, 20);
        bitmap.Erase(Green);
        using var file = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        using var picture = game.Game.Display.Pictures.Read("badge", file.AsSpan());
        game.Add(new Sprite(picture));
        // The 40 x 20 image covers x from 620 to 660 and y from 350 to 370, so (625, 355) is
        // inside and (640, 372) is just below.
        using (var look = game.TakeSnapshot()) Assert.Equal([Green, SKColors.Black], [look[625, 355], look[640, 372]]);
        var error = Assert.Throws<FormatException>(() => game.Game.Display.Pictures.Read("badge", [1, 2, 3]));
        Assert.Contains("badge", error.Message);
    }

    [Fact]
    public async Task Pictures_can_load_on_other_threads_while_game_runs()
    {
        string[] names = ["tests/squares", "tests/squares#red", "tests/squares#green", "tests/tile", "tests/missing"];
        // Not awaited yet, so the sprite below may ask for a picture that is still loading.
        var load = game.Game.Display.Pictures.Load(names);
        game.Add(new Sprite("tests/squares#red"));
        using (var look = game.TakeSnapshot()) Assert.Equal(Red, look[640, 360]);
        await load;
        // The list contains a missing picture, but loading ahead logs nothing. Only a sprite that
        // uses it does.
        Assert.Empty(game.Failures);
    }
}
