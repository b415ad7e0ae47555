/*
 * Checks that an interrupted save leaves the last complete one in place. One test kills a separate
 * process at a random moment while it saves again and again, then opens its folder as the next
 * start would. The other uses a disk that fails at a chosen step of a write. Both read the result
 * through the storage that SavingProcess sets up.
 */
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

public sealed class CrashTests
{
    [Fact]
    public void AProcessThatIsKilledWhileItSavesLeavesTheLastCompleteSave()
    {
        var kills = LongRun.IsWanted ? 200 : 12;
        // The index also seeds the random delay, so a failing kill can be tried again with the
        // same delay, though the process itself will not run identically.
        Parallel.For(0, kills, new ParallelOptions { MaxDegreeOfParallelism = 4 }, kill =>
        {
            var path = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
            var promised = KillWhileSaving(path, new Random(kill));
            var lines = new List<LogEntry>();
            var log = new Log();
            log.Written += lines.Add;
            using (var folder = new DataFolder(path, log))
            {
                var storage = SavingProcess.Storage(folder, log);
                storage.Load();
                var save = storage.Get<Save>("Save")!;
                // The data of each entity begins with the number of its save. If the numbers
                // differed, the file would be a mixture of two saves.
                var numbers = save.Entities.Select(entity => int.Parse(entity.Data.Split(' ')[0])).ToArray();
                Assert.Equal(SavingProcess.Entities, numbers.Length);
                Assert.Single(numbers.Distinct());
                // A higher number is fine, because the process can complete a save and be killed
                // before it reports it.
                Assert.True(numbers[0] >= promised, $"Save {promised} was safe, but {numbers[0]} is what was found.");
                // An empty log means that the file was read without complaint.
                Assert.Empty(lines);
            }
            Directory.Delete(path, true);
        });
    }

    [Theory]
    [InlineData("create")]
    [InlineData("write")]
    [InlineData("flush")]
    [InlineData("replace")]
    public void AWriteThatFailsAtAnyStepLeavesTheLastCompleteSave(string step)
    {
        var path = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        var log = new Log();
        var disk = new BrokenDisk();
        using (var folder = new DataFolder(path, log, disk))
        {
            var storage = SavingProcess.Storage(folder, log);
            storage.SetString("crowns", "1");
            storage.Save();
            // The disk breaks only now, so the save with 1 crown is complete and is the one that
            // must survive.
            disk.Breaks = step;
            storage.SetString("crowns", "2");
            Assert.Throws<IOException>(storage.Save);
            // The folder is disposed right after this request while the disk is still broken,
            // which must neither throw nor harm the stored save.
            storage.SaveSoon();
        }
        // Opens the folder with a working disk. Whatever the failed write left behind must not
        // prevent loading 1 or saving 3.
        using (var folder = new DataFolder(path, log))
        {
            var storage = SavingProcess.Storage(folder, log);
            storage.Load();
            Assert.Equal("1", storage.GetString("crowns"));
            storage.SetString("crowns", "3");
            storage.Save();
        }
        Assert.Contains("\"3\"", File.ReadAllText(Path.Combine(path, "data/profile_1.json")));
        Directory.Delete(path, true);
    }

    /// <summary>Gives the number of the last save that the process called safe.</summary>
    private static int KillWhileSaving(string path, Random random)
    {
        using var process = SavingProcess.Start(path);
        // Waiting for the first report makes sure that at least one save exists before the delay
        // of up to 60 ms begins.
        var promised = int.Parse(process.StandardOutput.ReadLine()!);
        Thread.Sleep(TimeSpan.FromMilliseconds(random.NextDouble() * 60));
        process.Kill();
        // Reports written before the kill can still wait in the pipe. They are read to the end,
        // because the last one is the promise that counts.
        process.WaitForExit();
        while (process.StandardOutput.ReadLine() is { } line) promised = int.Parse(line);
        return promised;
    }
}
