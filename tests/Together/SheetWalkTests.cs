using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Every touch has one answer, and every wait a sign: on all sheets of the three products, also on those that come tomorrow.</summary>
public abstract class SheetWalkTests(ITestOutputHelper output)
{
    /// <summary>A name comes from parents and schools, and can be as long as any.</summary>
    protected static void Rename(TestGame game) => game.Do(() =>
    {
        foreach (var child in game.Game.Services.Get<IProfileManager>()) child.Nickname = SheetSamples.LongName;
    });

    private protected void Walk(SheetWalk walk, IEnumerable<Type> sheets, params IEnumerable<string> scenes)
    {
        var start = System.Diagnostics.Stopwatch.GetTimestamp();
        walk.Walk(sheets);
        walk.ReadScenes(scenes);
        output.WriteLine($"{walk.Touches} touches, {walk.Waits} waits, {walk.Beginnings} beginnings in {System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalSeconds:0} s:\n{string.Join('\n', walk.Seen)}");
        Assert.True(walk.Faults.Count == 0, string.Join('\n', walk.Faults));
        Assert.True(walk.Misfits.Count == 0, string.Join('\n', walk.Misfits));
    }
}
