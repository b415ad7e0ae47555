/*
 * Walks the sheets that belong to a running scene, one scene per test case. SheetSamples picks the
 * sheet types, a SheetCrawler opens and taps them, and its record of opened names must cover them.
 */
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>The sheets that open during play.</summary>
[SlowTest]
public sealed class PlayedSheetTests(ITestOutputHelper output) : SheetWalkTests(output)
{
    /// <summary>Also checks that every sheet listed for the scene was opened.</summary>
    [Theory]
    [InlineData("BeachChapter")]
    [InlineData("Versus")]
    public void Sheets_during_play_react_once_to_double_taps(string scene)
    {
        TestGame? game = null;
        try
        {
            var crawler = new SheetCrawler(() =>
            {
                // The crawler calls this again after a tap has led away, so the previous game must
                // go first.
                game?.Dispose();
                game = new TestGame(AllContent.Install);
                game.Load(scene);
                game.Wait(1);
                return game;
            });
            var sheets = SheetSamples.PlayedIn(scene).ToArray();
            Walk(crawler, sheets);
            Assert.Empty(sheets.Select(sheet => sheet.Name).Except(crawler.Seen));
        }
        finally
        {
            game?.Dispose();
        }
    }
}
