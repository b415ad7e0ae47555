using System.Diagnostics;
using System.Globalization;

namespace Pawnhollow.Benchmarks;

/// <summary>Start time, longest freeze and memory of the real program, in a hidden window without a GPU.</summary>
public static class StartBenchmarks
{
    [Measured("From the start of the program to the first frame", 400)]
    public static double FirstFrame() => TimeOf("--only-first-frame");

    [Measured("From the start of the program to the title", 1000)]
    public static double Title() => TimeOf("--only-first-scene");

    /// <summary>Uses an empty cache, as at the very first start.</summary>
    [Measured("From the start of the program to the title, the first time of all", 1000)]
    public static double FirstTitle()
    {
        using var cache = new TemporaryFolder();
        return TimeOf("--only-first-scene", "--cache=" + cache.Path);
    }

    [Measured("Longest time that a picture stands still from the title to the first board", 50)]
    public static double FirstWalk() => TimeOf("--only-first-walk");

    [Measured("Memory of the program with the beach in play", 250, "MB")]
    public static double MemoryOfBeach() => MemoryOf("BeachChapter");

    [Measured("Memory of the program with the meadow in play", 250, "MB")]
    public static double MemoryOfMeadow() => MemoryOf("MeadowChapter");

    [Measured("Memory of the program with the snow in play", 250, "MB")]
    public static double MemoryOfSnow() => MemoryOf("SnowChapter");

    [Measured("Memory of the program with the castle in play", 250, "MB")]
    public static double MemoryOfCastle() => MemoryOf("CastleChapter");

    private static double MemoryOf(string scene)
    {
        using var data = new TemporaryFolder();
        using var program = Start(data, $"--scene={scene}");
        Thread.Sleep(TimeSpan.FromSeconds(6));
        program.Refresh();
        var used = program.WorkingSet64 / 1e6;
        program.Kill();
        program.WaitForExit();
        return used;
    }

    private static double TimeOf(params string[] options)
    {
        using var data = new TemporaryFolder();
        using var program = Start(data, options);
        var printed = program.StandardOutput.ReadToEnd();
        program.WaitForExit();
        return double.Parse(printed.Split(' ')[0], CultureInfo.InvariantCulture);
    }

    /// <summary>Starts the program as on a machine without a screen and a sound card.</summary>
    internal static Process Start(TemporaryFolder data, params string[] options) =>
        Start(data, ("SDL_VIDEO_DRIVER", "offscreen"), "dummy", options);

    internal static Process Start(TemporaryFolder data, (string Name, string Value) screen, string sounds, params string[] options)
    {
        // Start the program from its own output folder, not the copy beside the benchmarks: only the former is compiled ahead of time.
        var output = AppContext.BaseDirectory;
        var position = output.LastIndexOf("benchmarks", StringComparison.Ordinal);
        var program = System.IO.Path.Combine(
            output[..position], "src", "Desktop", output[(position + "benchmarks/".Length)..], "Pawnhollow.Desktop.dll");
        var cache = System.IO.Path.Combine(AppContext.BaseDirectory, "cache");
        var start = new ProcessStartInfo("dotnet", [program, "--data=" + data.Path, "--cache=" + cache, .. options])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            Environment = { [screen.Name] = screen.Value, ["SDL_AUDIO_DRIVER"] = sounds },
        };
        return Process.Start(start)!;
    }
}
