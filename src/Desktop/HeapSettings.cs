using System.Runtime.InteropServices;

namespace Pawnhollow.Desktop;

/// <summary>How the C library hands out memory to the native libraries, such as those that draw.</summary>
internal static partial class HeapSettings
{
    private const int SmallestOwnPiece = -3;

    /// <summary>
    /// Gives each large piece pages of its own, which the system gets back as soon as it is freed. Otherwise the pictures of a card that
    /// is only pretended leave holes of a hundred megabytes behind when they change.
    /// </summary>
    public static void ReturnLargePieces()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _ = Set(SmallestOwnPiece, 256 * 1024);
        }
        catch (EntryPointNotFoundException)
        {
            // Not every Linux has this C library; others return such pieces anyway.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int Set(int what, int value);
}
