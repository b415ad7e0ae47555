using System.Diagnostics;
using System.Globalization;

namespace Pawnhollow.Benchmarks;

/// <summary>What the program itself takes, drawn by a software driver in a window that nobody sees.</summary>
public static class StartBenchmarks
{
    [Measured("From the start of the program to the first frame", 400)]
    public static double FirstFrame() => TimeOf("--only-first-frame");

    [Measured("From the start of the program to the title", 1000)]
    public static double Title() => TimeOf("--only-first-scene");

    [Measured("Longest time that a picture stands still from the title to the first board", 50)]
    public static double FirstWalk() => TimeOf("--only-first-walk");

    [Measured("Memory of the program with a board in play", 250, "MB")]
    public static double Memory()
    {
        using var data = new TemporaryFolder();
        using var program = Start(data, "--scene=FirstBoards");
        Thread.Sleep(TimeSpan.FromSeconds(6));
        program.Refresh();
        var used = program.WorkingSet64 / 1e6;
        program.Kill();
        program.WaitForExit();
        return used;
    }

    private static double TimeOf(string option)
    {
        using var data = new TemporaryFolder();
        using var program = Start(data, option);
        var printed = program.StandardOutput.ReadToEnd();
        program.WaitForExit();
        return double.Parse(printed.Split(' ')[0], CultureInfo.InvariantCulture);
    }

    private static Process Start(TemporaryFolder data, string option)
    {
        // The program itself, not its copy beside the benchmarks: only that one is compiled ahead.
        var here = AppContext.BaseDirectory;
        var room = here.LastIndexOf("benchmarks", StringComparison.Ordinal);
        var program = System.IO.Path.Combine(here[..room], "src", "Desktop", here[(room + "benchmarks/".Length)..], "Pawnhollow.Desktop.dll");
        var cache = System.IO.Path.Combine(AppContext.BaseDirectory, "cache");
        var start = new ProcessStartInfo("dotnet", [program, "--data=" + data.Path, "--cache=" + cache, "--draw-on-card", option])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            Environment = { ["SDL_VIDEO_DRIVER"] = "offscreen", ["SDL_AUDIO_DRIVER"] = "dummy" },
        };
        return Process.Start(start)!;
    }

    private sealed class TemporaryFolder : IDisposable
    {
        public string Path { get; } = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

        public void Dispose() => Directory.Delete(Path, true);
    }
}
