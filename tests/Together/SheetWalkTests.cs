using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Every touch has one answer, and every wait a sign: on all sheets of the three products, also on those that come tomorrow.</summary>
public abstract class SheetWalkTests(ITestOutputHelper output)
{
    /// <summary>A name comes from parents and schools, and can be as long as any.</summary>
    protected static void Rename(TestGame game) => game.RunOnMainThread(() =>
    {
        foreach (var child in game.Game.Services.Get<IProfileManager>()) child.Nickname = SheetSamples.LongName;
    });

    private protected void Walk(SheetCrawler crawler, IEnumerable<Type> sheets, params IEnumerable<string> scenes)
    {
        var start = System.Diagnostics.Stopwatch.GetTimestamp();
        crawler.Walk(sheets);
        crawler.ReadScenes(scenes);
        output.WriteLine($"{crawler.Touches} touches, {crawler.Waits} waits, {crawler.Beginnings} beginnings in {System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalSeconds:0} s:\n{string.Join('\n', crawler.Seen)}");
        Assert.True(crawler.Faults.Count == 0, string.Join('\n', crawler.Faults));
        Assert.True(crawler.Misfits.Count == 0, string.Join('\n', crawler.Misfits));
    }
}
