using System.Diagnostics;

namespace Pawnhollow.Benchmarks;

/// <summary>
/// CPU usage of the game after a while without input, in a real window without a GPU. 100 % is one core. Needs Linux with xvfb and
/// xdotool.
/// </summary>
public static class IdleCpuBenchmarks
{
    private const double Seconds = 30;

    /// <summary>Time until everything is loaded, frequent code is fully optimised, and the ambient animation has slowed down.</summary>
    private static readonly TimeSpan WarmUpTime = TimeSpan.FromSeconds(45);

    [Measured("A board at rest, without a graphics card", 5, "%")]
    public static double Board() => CpuUsage("BeachChapter");

    [Measured("A match at rest, without a graphics card", 5, "%")]
    public static double Match() => CpuUsage("FirstMatch");

    [Measured("The title at rest, without a graphics card", 5, "%")]
    public static double Title() => CpuUsage("Title");

    [Measured("A board in a window that nobody sees", 2, "%")]
    public static double HiddenWindow() => CpuUsage("BeachChapter", isHidden: true);

    private static double CpuUsage(string scene, bool isHidden = false)
    {
        using var data = new TemporaryFolder();
        using var screen = Process.Start(new ProcessStartInfo("Xvfb", "-displayfd 1 -screen 0 1280x720x24")
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        })!;
        var display = ":" + screen.StandardOutput.ReadLine();
        // A minimised window pauses its sounds. Without a window manager it can only be hidden, so run it without a sound device.
        using var program = StartBenchmarks.Start(
            data, ("DISPLAY", display), isHidden ? "none" : "dummy", $"--scene={scene}", "--draw-on-processor");
        try
        {
            Thread.Sleep(WarmUpTime);
            if (isHidden) Hide(display);
            var before = TimeOf(program);
            Thread.Sleep(TimeSpan.FromSeconds(Seconds));
            return (TimeOf(program) - before) / Seconds * 100;
        }
        finally
        {
            program.Kill();
            program.WaitForExit();
            screen.Kill();
            screen.WaitForExit();
        }
    }

    private static double TimeOf(Process program)
    {
        program.Refresh();
        return program.TotalProcessorTime.TotalSeconds;
    }

    private static void Hide(string display)
    {
        using var hiding = Process.Start(
            new ProcessStartInfo("xdotool", "search --name Pawnhollow windowunmap") { Environment = { ["DISPLAY"] = display } })!;
        hiding.WaitForExit();
        Thread.Sleep(1000);
    }
}
