/*
 * Passes a crawler a factory for fresh standalone games, then lets the inherited Walk visit the
 * sheets of three assemblies and two scenes.
 */
using Pawnhollow.Content;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>All sheets of the standalone game.</summary>
[SlowTest]
public sealed class SheetTests(ITestOutputHelper output) : SheetWalkTests(output)
{
    [Fact]
    public void Standalone_sheets_react_once_to_double_taps()
    {
        TestGame? game = null;
        try
        {
            var crawler = new SheetCrawler(() =>
            {
                // Each restart replaces the shared variable, so the previous game is disposed
                // first and the finally block has only the last one left.
                game?.Dispose();
                game = new TestGame(AllContent.Install);
                game.Load("Title");
                game.Wait(1);
                Rename(game);
                return game;
            });
            Walk(crawler, SheetSamples.In(typeof(Sheet).Assembly, typeof(ParentSettingsSheet).Assembly, typeof(AllContent).Assembly), "Title", "BeachChapter");
        }
        finally
        {
            game?.Dispose();
        }
    }
}
