using System.Diagnostics;
using System.Text.RegularExpressions;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

public sealed class LoggingTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    private string Current => Path.Combine(folder, "logs", "debugger.log");

    private string Previous => Path.Combine(folder, "logs", "debugger-prev.log");

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void Error_log_names_all_inner_exceptions()
    {
        var (log, said) = (new Log(), new List<string>());
        log.Written += line => said.Add(line.Message);
        log.Error(new InvalidOperationException("no login", new IOException("no answer", new TimeoutException("after 5 s"))), "At the door");
        log.Error(new InvalidOperationException("The map can't be read: no such file", new IOException("no such file")), "At home");
        Assert.Equal(["At the door: InvalidOperationException: no login <- IOException: no answer <- TimeoutException: after 5 s",
            "At home: InvalidOperationException: The map can't be read: no such file"], said);
    }

    [Fact]
    public void FileLogger_writes_time_kind_and_trace_of_exceptions()
    {
        var log = Log(1 << 20);
        log.Write(new LogEntry(LogKind.Exception, "æ is stuck", "at Crab"));
        log.Write(new LogEntry(LogKind.Warning, "careful", "at Crab"));
        Assert.Matches(@"^\[\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d{1,3})?Z\] Exception: æ is stuck\nStackTrace: at Crab\n\n\[[^]]+\] Warning: careful\n\n$",
            File.ReadAllText(Current));
        Assert.Throws<ArgumentException>(() => new FileLogger(new FileLoggerSettings(Path.Combine(folder, "debugger")), new TestTimeProvider()));
    }

    [Fact]
    public void Log_file_tells_why_game_could_not_start()
    {
        Assert.Throws<InvalidOperationException>(() => new Game(new GameSettings
        {
            DataFolder = folder,
            Installers = [game => new CoreInstaller().Install(game.Services), _ => throw new InvalidOperationException("no rules")],
        }));
        Assert.Contains("no rules", File.ReadAllText(Path.Combine(folder, "data", "debugger.log")), StringComparison.Ordinal);
    }

    [Fact]
    public void FileLogger_rotates_files_without_losing_lines_of_threads()
    {
        const int Size = 20_000;
        const int Lines = 500;
        var log = Log(Size);
        Parallel.For(0, 8, thread =>
        {
            for (var i = 0; i < Lines; i++) log.Info($"<{thread}:{i} {new string((char)('a' + thread), 60 + i % 7)}>");
        });
        Assert.Equal(2, Directory.GetFiles(Path.GetDirectoryName(Current)!).Length);
        var text = File.ReadAllText(Previous) + File.ReadAllText(Current);
        var lines = text.Split("\n\n", StringSplitOptions.RemoveEmptyEntries);
        Assert.All(lines, line => Assert.Matches(@"^\[[^]]+\] Log: <\d:\d+ ([a-h])\1{59,65}>$", line));
        Assert.InRange(new FileInfo(Previous).Length, Size + 1, Size + 200);
        // The newest lines are there, each once: none was lost when a new log file was started.
        var numbers = lines.Select(line => Regex.Match(line, @"<(\d):(\d+)"))
            .ToLookup(match => match.Groups[1].Value, match => int.Parse(match.Groups[2].Value));
        Assert.All(numbers, thread => Assert.Equal(Enumerable.Range(thread.First(), thread.Count()), thread));
        Assert.Contains(numbers, thread => thread.Last() == Lines - 1);
    }

    [Fact]
    public void FileLogger_does_not_block_game_if_folder_hangs()
    {
        using var responds = new ManualResetEventSlim();
        var logger = new FileLogger(new FileLoggerSettings(Current) { IsFolderAvailable = () => responds.Wait(Timeout.Infinite) || true },
            new TestTimeProvider());
        for (var i = 0; i < 20; i++) logger.Log(new LogEntry(i % 2 == 0 ? LogKind.Exception : LogKind.Log, $"<{i}>"));
        Assert.False(File.Exists(Current));
        responds.Set();
        Assert.True(SpinWait.SpinUntil(() => File.Exists(Current) && OpenFile.ReadAllText(Current).Contains("<19>"), TimeSpan.FromMinutes(1)));
        Assert.Equal(Enumerable.Range(0, 20).Select(i => $"<{i}>"), Regex.Matches(OpenFile.ReadAllText(Current), @"<\d+>").Select(match => match.Value));
        // The game may end with an exception, so it waits up to a second for the file.
        var start = Stopwatch.GetTimestamp();
        logger.Log(new LogEntry(LogKind.Exception, "<20>"));
        Assert.True(OpenFile.ReadAllText(Current).Contains("<20>") || Stopwatch.GetElapsedTime(start).TotalSeconds >= 1);
    }

    [Fact]
    public void FileLogger_of_parent_container_is_not_duplicated()
    {
        var above = new Container();
        above.Bind(new Log());
        above.Bind(TimeProvider.System);
        new FileLoggerInstaller(new FileLoggerSettings(Current) { IsSynchronous = true }).Install(above);
        var here = new Container(above);
        new FileLoggerInstaller(new FileLoggerSettings(Path.Combine(folder, "other.log"))).Install(here);
        above.Get<Log>().Info("hello");
        Assert.Single(Regex.Matches(File.ReadAllText(Current), "hello"));
        Assert.False(File.Exists(Path.Combine(folder, "other.log")));
        above.Dispose();
        above.Get<Log>().Info("too late");
        Assert.DoesNotContain("too late", File.ReadAllText(Current));
    }

    [Fact]
    public void Error_during_shutdown_is_written_to_log_file()
    {
        var container = new Container();
        container.Bind(new Log());
        container.Bind(TimeProvider.System);
        new FileLoggerInstaller(new FileLoggerSettings(Current)).Install(container);
        container.Bind<LateLogger>();
        container.Get<LateLogger>();
        container.Dispose();
        Assert.Contains("The disk is full", File.ReadAllText(Current));
    }

    /// <summary>For example, an error in the settings file, which is read before anything else.</summary>
    [Fact]
    public void Messages_before_log_file_exists_are_written_to_it()
    {
        using var game = new TestGame(folder, game => game.Log.Warn("early"), game => new CoreInstaller().Install(game.Services),
            game => game.Log.Warn("later"));
        game.Game.Log.Warn("at last");
        var log = File.ReadAllText(Path.Combine(folder, "data", "debugger.log"));
        Assert.Equal(["early", "later", "at last"], Regex.Matches(log, "Warning: (.+)").Select(match => match.Groups[1].Value));
    }

    private Log Log(int maxSize)
    {
        var log = new Log();
        _ = new ApplicationLogger(log, [new FileLogger(new FileLoggerSettings(Current, maxSize) { IsSynchronous = true }, new TestTimeProvider())]);
        return log;
    }

    private sealed class LateLogger(Log log) : ILateDisposable
    {
        public void LateDispose() => log.Error("The disk is full");
    }
}
