/*
 * Combines figures from the device, the garbage collector and the process into one text for the
 * log or a report.
 */
using System.Diagnostics;

namespace Pawnhollow.Core;

/// <summary>Reports the memory usage of the game.</summary>
public sealed class MemoryInfoSystem(DeviceInfo device)
{
    public string DumpMemoryInfo(string message)
    {
        // Describes the heap as of the last collection, whereas GetTotalMemory(false) below
        // estimates the current use without forcing one.
        var heap = GC.GetGCMemoryInfo();
        using var process = Process.GetCurrentProcess();
        // Unused memory is committed minus heap size: 50 and 40 bytes give 10.
        return $"""
            MemoryInfo: {message}
             -System memory size {device.SystemMemorySize} megabytes
             -Graphics memory size {device.GraphicsMemorySize} megabytes
             -Managed heap size : {heap.TotalCommittedBytes} bytes
             -Managed heap used : {GC.GetTotalMemory(false)} bytes
             -Total allocated memory : {process.WorkingSet64} bytes
             -Total reserved memory : {process.PrivateMemorySize64} bytes
             -Reserved but unused memory : {heap.TotalCommittedBytes - heap.HeapSizeBytes} bytes
            """.ReplaceLineEndings("\n");
    }
}
