using System.Runtime.InteropServices;

namespace Pawnhollow.Tests;

/// <summary>
/// Simulates a home directory on a network by a symbolic link to the folder, to nowhere, or to an empty folder. The link is replaced
/// atomically, so that no game sees a state in between.
/// </summary>
public sealed class NetworkHome
{
    private readonly string folder;

    public NetworkHome(string path)
    {
        (Path, folder) = (path, OperatingSystem.IsWindows() ? path : path + "-there");
        Directory.CreateDirectory(folder);
        MakeAvailable();
    }

    public string Path { get; }

    /// <summary>Makes the home unavailable. No other folder can be created at its path either.</summary>
    public void MakeUnavailable() => LeadTo(Path + "-nowhere");

    /// <summary>Replaces the home by an empty folder, in which a game can create a data folder of its own.</summary>
    public void ReplaceWithEmptyFolder() => LeadTo(Directory.CreateDirectory($"{Path}-empty-{Guid.NewGuid():N}").FullName);

    public void MakeAvailable() => LeadTo(folder);

    private void LeadTo(string place)
    {
        // On Windows, links need special rights, so the home is always available.
        if (OperatingSystem.IsWindows()) return;
        File.CreateSymbolicLink(Path + "-next", place);
        if (Rename(Path + "-next", Path) != 0) throw new IOException($"{Path} can't lead to {place}: {Marshal.GetLastPInvokeErrorMessage()}");
    }

    [DllImport("libc", EntryPoint = "rename", SetLastError = true)]
    private static extern int Rename([MarshalAs(UnmanagedType.LPUTF8Str)] string from, [MarshalAs(UnmanagedType.LPUTF8Str)] string to);
}
