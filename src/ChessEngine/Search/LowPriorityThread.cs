using System.Runtime.InteropServices;

namespace Pawnhollow.ChessEngine;

/// <summary>
/// Runs work that takes all the time it gets on a thread of low priority, so that it takes none from those who paint the game.
/// </summary>
internal static partial class LowPriorityThread
{
    /// <summary>From 0, like everybody else, to 19, who only works when nobody else does.</summary>
    private const int Modesty = 10;

    /// <summary>Does the work on a thread that ends with it, since a thread that has lowered its priority can't raise it again.</summary>
    public static Task<T> Run<T>(Func<T> work) => Task.Factory.StartNew(
        () =>
        {
            StepBack();
            return work();
        }, CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);

    private static void StepBack()
    {
        Thread.CurrentThread.Priority = ThreadPriority.BelowNormal;
        // The runtime leaves the priority out on Linux, where this means the thread that calls.
        if (OperatingSystem.IsLinux()) _ = SetPriority(which: 0, who: 0, Modesty);
    }

    [LibraryImport("libc", EntryPoint = "setpriority")]
    private static partial int SetPriority(int which, int who, int priority);
}
