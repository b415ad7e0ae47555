namespace Pawnhollow.Tests;

/// <summary>For processes that a test starts in order to kill them or to measure their memory.</summary>
public static class ChildProcess
{
    /// <summary>Returns the path of a program that was built into the folder of the tests. It has an extension only on Windows.</summary>
    public static string PathOf(string program) => Path.Combine(AppContext.BaseDirectory, OperatingSystem.IsWindows() ? $"{program}.exe" : program);

    /// <summary>
    /// Exits as soon as the parent process is gone, however that ended, since nothing else would end this process then. The parent
    /// holds the standard input open, so its end is the signal.
    /// </summary>
    public static void ExitWithParent() => new Thread(() =>
    {
        Console.In.ReadToEnd();
        Environment.Exit(0);
    })
    { IsBackground = true }.Start();
}
