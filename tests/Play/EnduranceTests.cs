using System.Numerics;
using Pawnhollow.Desktop;

namespace Pawnhollow.Tests;

/// <summary>Memory does not grow with the time played.</summary>
public sealed class EnduranceTests
{
    private const double MaxMemory = 400e6;

    [Fact]
    public void Repeated_visits_with_random_taps_leak_no_objects()
    {
        using var child = new BeachPlayer(fromTitle: true);
        var random = new Random(1);
        var times = new List<HeapCensus>();
        var growing = "";
        // Temporary objects, such as the last sounds, may grow in number a few times in a row. A leak goes on growing.
        for (var round = 0; round < 5 || growing.Length > 0 && round < 12; round++)
        {
            TapWildly(child, random, 25);
            child.ReturnToTitle();
            // The first round fills the caches.
            if (round > 0) times.Add(new HeapCensus(child.Game.Game));
            if (round > 1) growing = string.Join('\n', HeapCensus.Growing(times));
            child.StartFromTitle();
        }
        Assert.True(growing.Length == 0, growing);
        child.Game.ExpectNoFailures();
    }

    /// <summary>
    /// Draws every frame and takes half an hour. Runs in a process of its own, because the memory of this one includes that of all other
    /// tests.
    /// </summary>
    [Fact]
    public void Memory_stays_below_limit_during_one_hour_of_play()
    {
        Assert.SkipUnless(LongTests.IsWanted, "This takes half an hour; PAWNHOLLOW_LONG=1 runs it.");
        // Use the program's default garbage collection; the tests set a larger gen0 size.
        using var process = OwnProcess.Start(nameof(Child_process_plays_one_hour_within_memory_limit), typeof(EnduranceTests), ("DOTNET_GCgen0size", null));
        var said = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        Assert.True(process.ExitCode == 0, said);
    }

    [Fact(Explicit = true)]
    public void Child_process_plays_one_hour_within_memory_limit()
    {
        ChildProcess.ExitWithParent();
        // Use the memory settings that the program sets at its start.
        HeapSettings.ReturnLargeBlocks();
        using var child = new BeachPlayer(fromTitle: true);
        using var screen = new MemoryScreen(child.Game.Game);
        child.Game.Game.Display.Surface = screen;
        var random = new Random(1);
        var most = 0L;
        while (child.Game.Game.Clock.RealTime < 3600)
        {
            TapWildly(child, random, 100);
            child.ReturnToTitle();
            child.StartFromTitle();
            most = Math.Max(most, Environment.WorkingSet);
        }
        child.Game.Game.Display.Surface = null;
        Assert.InRange(most, 0, MaxMemory);
        child.Game.ExpectNoFailures();
    }

    private static void TapWildly(BeachPlayer child, Random random, int taps)
    {
        var game = child.Game;
        for (var i = 0; i < taps; i++)
        {
            if (game.Game.Scenes.Active != child.Scene) child.ReturnToChapter();
            var way = new Vector2(random.Next(-4, 5), random.Next(-2, 3) * Units.CellDepth);
            if (game.Game.Display.Camera is { } camera) game.Tap(camera.ToScreen(child.PlayerPiece.GameObject.WorldPosition + way));
            game.Step(random.Next(1, 40));
        }
        // Leaves a battle and waits for the player's turn.
        new ChapterSolver(child).Play(0);
    }
}
