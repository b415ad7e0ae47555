using System.Runtime.InteropServices;

namespace Pawnhollow.ChessEngine;

/// <summary>Runs CPU-intensive work on a thread of low priority, so that it does not slow down rendering.</summary>
internal static partial class LowPriorityThread
{
    /// <summary>The nice value on Linux: 0 is normal, 19 is the lowest priority.</summary>
    private const int Niceness = 10;

    /// <summary>Uses a new thread for each call, because a thread that has lowered its priority can't raise it again.</summary>
    public static Task<T> Run<T>(Func<T> work) => Task.Factory.StartNew(
        () =>
        {
            LowerPriority();
            return work();
        }, CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);

    private static void LowerPriority()
    {
        Thread.CurrentThread.Priority = ThreadPriority.BelowNormal;
        // The runtime ignores thread priorities on Linux. There, process 0 means the calling thread.
        if (OperatingSystem.IsLinux()) _ = SetPriority(which: 0, who: 0, Niceness);
    }

    [LibraryImport("libc", EntryPoint = "setpriority")]
    private static partial int SetPriority(int which, int who, int priority);
}
