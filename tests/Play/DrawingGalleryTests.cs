using Pawnhollow.Content;
using Pawnhollow.Galleries;

namespace Pawnhollow.Tests;

public sealed class DrawingGalleryTests : IDisposable
{
    private readonly TestGame game = new(GameTheme.Install);

    public void Dispose() => game.Dispose();

    [Fact]
    public void DrawingGallery_zooms_in_and_out()
    {
        using var screen = new MemoryScreen(game.Game);
        game.Game.Display.Surface = screen;
        game.Load(new DrawingGallery());
        game.Wait(0.5);
        game.SavePicture("drawing-gallery");
        var camera = game.Game.Display.Camera!;
        game.Tap("near");
        game.Wait(1);
        Assert.Equal(1.2f, camera.Size, 0.001f);
        game.SavePicture("drawing-gallery-near");
        game.Tap("near");
        game.Wait(1);
        Assert.Equal(4.5f, camera.Size, 0.001f);
        game.ExpectNoFailures();
    }

    [Fact]
    public void BeachSample_draws_ground_sky_and_puppets()
    {
        game.Load(new BeachSample());
        game.SavePicture("beach-sample");
        using var look = game.TakeSnapshot();
        // Sand, sea, sky, the king's crown and the octopus, each at its place in the window.
        Assert.Equal(new(0xfd, 0xea, 0xc0), look[520, 380]);
        Assert.InRange(look[600, 560].Blue - look[600, 560].Red, 40, 120);
        Assert.InRange(look[100, 66].Red, 230, 255);
        Assert.InRange(look[370, 332].Red - look[370, 332].Blue, 60, 255);
        Assert.InRange(look[650, 320].Red - look[650, 320].Green, 50, 130);
        game.ExpectNoFailures();
    }
}
