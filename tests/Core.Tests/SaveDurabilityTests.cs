using Pawnhollow.Core;

namespace Pawnhollow.Tests;

public sealed class SaveDurabilityTests
{
    [Fact]
    public void Process_killed_while_saving_leaves_last_complete_save()
    {
        var kills = LongTests.IsWanted ? 200 : 12;
        Parallel.For(0, kills, new ParallelOptions { MaxDegreeOfParallelism = 4 }, kill =>
        {
            var path = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
            var confirmed = KillWhileSaving(path, new Random(LongTests.FirstSeed + kill));
            var lines = new List<LogEntry>();
            var log = CollectWarnings(lines);
            using (var folder = new DataFolder(path, log))
            {
                var storage = SavingProcess.Storage(folder, log);
                storage.Load();
                var save = storage.Get<Save>("Save")!;
                var numbers = save.Entities.Select(entity => int.Parse(entity.Data.Split(' ')[0])).ToArray();
                Assert.Equal(SavingProcess.Entities, numbers.Length);
                Assert.Single(numbers.Distinct());
                Assert.True(numbers[0] >= confirmed, $"Save {confirmed} was confirmed, but {numbers[0]} was loaded.");
                Assert.Empty(lines);
            }
            Directory.Delete(path, true);
        });
    }

    /// <summary>Simulates a power failure after every step of every write: everything that was not flushed by then is lost.</summary>
    [Fact]
    public void Power_failure_at_any_write_step_leaves_complete_save()
    {
        var path = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        var (confirmed, saving, powerFailures) = (0, 0, 0);
        var failures = new List<LogEntry>();
        var log = new Log();
        log.Written += failures.Add;
        using (var folder = new DataFolder(path, log, new PowerFailureFileSystem(SimulatePowerFailure)))
        {
            var storage = SavingProcess.Storage(folder, log);
            var save = new Save();
            storage.Set("Save", save);
            for (saving = 1; saving <= 8; saving++)
            {
                // The save grows and shrinks, and is sometimes loaded again.
                for (var i = 0; i < 50; i++) save.SetSaveEntityData($"beach/{i}", $"{saving} {new string('x', saving * 7 % 5 * 40)}");
                storage.Save();
                confirmed = saving;
                if (saving % 3 != 0) continue;
                storage.Load();
                save = storage.Get<Save>("Save")!;
                WaitFor(folder);
            }
            WaitFor(folder);
        }
        Assert.Empty(failures);
        Assert.InRange(powerFailures, 40, 100);
        Directory.Delete(path, true);

        // Each step is slow, so on a busy machine a write can take longer than the game would wait.
        static void WaitFor(DataFolder folder) => Assert.True(SpinWait.SpinUntil(folder.Flush, TimeSpan.FromMinutes(5)));

        void SimulatePowerFailure(IReadOnlySet<string> unflushed)
        {
            powerFailures++;
            var copy = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
            Directory.CreateDirectory(Path.Combine(copy, "data"));
            foreach (var file in Directory.GetFiles(Path.Combine(path, "data")))
                File.WriteAllBytes(Path.Combine(copy, "data", Path.GetFileName(file)),
                    unflushed.Contains(file) ? new byte[100] : OpenFile.ReadAllBytes(file));
            var lines = new List<LogEntry>();
            var log = CollectWarnings(lines);
            using (var folder = new DataFolder(copy, log))
            {
                var storage = SavingProcess.Storage(folder, log);
                if (confirmed > 0 || File.Exists(Path.Combine(copy, "data/profile_1.json"))) storage.Load();
                var numbers = storage.HasKey("Save")
                    ? storage.Get<Save>("Save")!.Entities.Select(entity => entity.Data.Split(' ')[0]).ToArray()
                    : ["0"];
                Assert.Contains(int.Parse(Assert.Single(numbers.Distinct())), new[] { confirmed, saving });
            }
            Assert.Empty(lines);
            Directory.Delete(copy, true);
        }
    }

    [Theory]
    [InlineData("create")]
    [InlineData("write")]
    [InlineData("flush")]
    [InlineData("replace")]
    public void Write_failure_at_any_step_leaves_last_complete_save(string step)
    {
        var path = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        var log = new Log();
        var system = new FailingFileSystem();
        using (var folder = new DataFolder(path, log, system))
        {
            var storage = SavingProcess.Storage(folder, log);
            storage.SetString("crowns", "1");
            storage.Save();
            system.FailingStep = step;
            storage.SetString("crowns", "2");
            Assert.Throws<IOException>(storage.Save);
            storage.SaveSoon();
        }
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

    /// <summary>Collects all entries except ordinary ones: the next start may report that it has copied an older backup.</summary>
    private static Log CollectWarnings(List<LogEntry> warnings)
    {
        var log = new Log();
        log.Written += entry =>
        {
            if (entry.Kind != LogKind.Log) warnings.Add(entry);
        };
        return log;
    }

    /// <summary>Returns the number of the last save that the process reported as safe.</summary>
    private static int KillWhileSaving(string path, Random random)
    {
        using var process = SavingProcess.Start(path);
        var confirmed = int.Parse(process.StandardOutput.ReadLine()!);
        Thread.Sleep(TimeSpan.FromMilliseconds(random.NextDouble() * 60));
        process.Kill();
        process.WaitForExit();
        while (process.StandardOutput.ReadLine() is { } line) confirmed = int.Parse(line);
        return confirmed;
    }

    /// <summary>Calls `stop` after each step, with the files that are not flushed yet. Writes of other threads wait meanwhile.</summary>
    private sealed class PowerFailureFileSystem(Action<IReadOnlySet<string>> stop) : FileSystem
    {
        private readonly HashSet<string> unflushed = [];

        public override Stream Create(string path)
        {
            lock (unflushed)
            {
                var stream = new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.Read);
                unflushed.Add(path);
                stop(unflushed);
                return stream;
            }
        }

        public override void Write(Stream stream, ReadOnlySpan<byte> bytes)
        {
            lock (unflushed)
            {
                base.Write(stream, bytes);
                stop(unflushed);
            }
        }

        public override void Flush(Stream stream)
        {
            lock (unflushed)
            {
                base.Flush(stream);
                unflushed.Remove(((FileStream)stream).Name);
                stop(unflushed);
            }
        }

        public override void Replace(string from, string to)
        {
            lock (unflushed)
            {
                base.Replace(from, to);
                stop(unflushed);
            }
        }
    }
}
