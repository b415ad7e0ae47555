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
    public void OneTouchLeadsIntoTheFirstChapter(int width, int height)
    {
        game.Game.Display.Resize(width, height);
        game.Load("Title");
        game.UntilOutside(() => game.Game.Scenes.Active!.All<Friend>().All(friend => friend.IsHere));
        game.Wait(1.5);
        game.Save($"title-{width}x{height}");
        game.Tap("play");
        game.UntilOutside(() => game.Game.Scenes.Active!.Name == "BeachChapter");
    }
}
