using Pawnhollow.Content;
using Pawnhollow.Framework;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>All sheets of the game alone, and those that come out of play.</summary>
public sealed class SheetTests(ITestOutputHelper output) : SheetWalkTests(output)
{
    [Fact]
    public void NobodyAnswersTwiceInTheGameAlone()
    {
        TestGame? game = null;
        try
        {
            var walk = new SheetWalk(() =>
            {
                game?.Dispose();
                game = new TestGame(AllContent.Install);
                game.Load("Title");
                game.Wait(1);
                Rename(game);
                return game;
            });
            Walk(walk, SheetSamples.In(typeof(Sheet).Assembly, typeof(ParentsBoard).Assembly, typeof(AllContent).Assembly), "Title", "BeachChapter");
        }
        finally
        {
            game?.Dispose();
        }
    }

    /// <summary>Bag, shop and map hear each touch, but nothing opens twice there either.</summary>
    [Theory]
    [InlineData("BeachChapter")]
    [InlineData("Versus")]
    public void NobodyAnswersTwiceInPlay(string scene)
    {
        TestGame? game = null;
        try
        {
            var walk = new SheetWalk(() =>
            {
                game?.Dispose();
                game = new TestGame(AllContent.Install);
                game.Load(scene);
                game.Wait(1);
                return game;
            });
            var sheets = SheetSamples.PlayedIn(scene).ToArray();
            Walk(walk, sheets);
            Assert.Empty(sheets.Select(sheet => sheet.Name).Except(walk.Seen));
        }
        finally
        {
            game?.Dispose();
        }
    }
}
