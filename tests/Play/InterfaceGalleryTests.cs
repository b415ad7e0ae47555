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
        for (var page = 2; area.Position > 0; page++)
        {
            game.Do(() => area.Offset = Math.Min(area.Offset + 700, area.Range));
            game.Step();
            game.Save($"gallery-{page}");
        }
        game.ExpectNoFailures();
    }
}
