using Pawnhollow.Content;

namespace Pawnhollow.Tests;

public sealed class InterfaceGalleryTests : IDisposable
{
    private readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Every_control_can_be_seen()
    {
        game.Load(new InterfaceGallery());
        game.Wait(0.5);
        game.Save("gallery-1");
        var area = game.Game.Scenes.Active!.Find<ScrollArea>()!;
        game.Do(() => area.Position = 0);
        game.Step();
        game.Save("gallery-2");
        game.ExpectNoFailures();
    }
}
