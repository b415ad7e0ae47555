using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>
/// On all sheets of the three products, including future ones: a double tap has one effect, each wait has an indicator, and texts are
/// readable.
/// </summary>
public abstract class SheetWalkTests(ITestOutputHelper output)
{
    /// <summary>Gives all profiles the longest name, because names from parents and schools can be long.</summary>
    protected static void Rename(TestGame game) => game.RunOnMainThread(() =>
    {
        foreach (var child in game.Game.Services.Get<IProfileManager>()) child.Nickname = SheetSamples.LongName;
    });

    private protected void Walk(SheetCrawler crawler, IEnumerable<Type> sheets, params IEnumerable<string> scenes)
    {
        var start = System.Diagnostics.Stopwatch.GetTimestamp();
        crawler.Walk(sheets);
        crawler.ReadScenes(scenes);
        output.WriteLine(
            $"{crawler.DoubleTaps} touches, {crawler.Waits} waits, {crawler.Restarts} beginnings in {System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalSeconds:0} s:\n{string.Join('\n', crawler.Seen)}");
        Assert.True(crawler.Faults.Count == 0, string.Join('\n', crawler.Faults));
        Assert.True(crawler.Misfits.Count == 0, string.Join('\n', crawler.Misfits));
    }
}
