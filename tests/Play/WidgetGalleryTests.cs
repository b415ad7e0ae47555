using Pawnhollow.Content;

namespace Pawnhollow.Tests;

public sealed class WidgetGalleryTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install);
    private readonly Scene scene;

    public WidgetGalleryTests() => scene = game.Load(new WidgetGallery());

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    [Fact]
    public void Everything_can_be_seen()
    {
        game.Wait(0.5);
        game.Save("widgets");
    }
}
