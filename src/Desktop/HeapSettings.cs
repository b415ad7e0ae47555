using System.Runtime.InteropServices;

namespace Pawnhollow.Desktop;

/// <summary>Settings of the C library's memory allocator, which native libraries such as Skia use.</summary>
internal static partial class HeapSettings
{
    private const int MmapThreshold = -3;

    /// <summary>
    /// Allocates large blocks in separate memory pages, which return to the system when they are freed. Otherwise software rendering leaves
    /// gaps of about 100 MB in the heap when the pictures change.
    /// </summary>
    public static void ReturnLargeBlocks()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _ = Set(MmapThreshold, 256 * 1024);
        }
        catch (EntryPointNotFoundException)
        {
            // This Linux does not use glibc. Other C libraries return large blocks to the system without this setting.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int Set(int parameter, int value);
}
