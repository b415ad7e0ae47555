using System.Runtime.InteropServices;

namespace Pawnhollow.Tests;

/// <summary>
/// A home as it lies on a network: its path leads to the folder, to nowhere, or to an empty place. It changes in one step, so that no game
/// can come in between.
/// </summary>
public sealed class DistantHome
{
    private readonly string folder;

    public DistantHome(string path)
    {
        (Path, folder) = (path, path + "-there");
        Directory.CreateDirectory(folder);
        Return();
    }

    public string Path { get; }

    /// <summary>Nobody can make another folder at its path.</summary>
    public void GoAway() => LeadTo(Path + "-nowhere");

    /// <summary>Where it was, a game can make a folder of its own.</summary>
    public void LeaveEmpty() => LeadTo(Directory.CreateDirectory($"{Path}-empty-{Guid.NewGuid():N}").FullName);

    public void Return() => LeadTo(folder);

    private void LeadTo(string place)
    {
        File.CreateSymbolicLink(Path + "-next", place);
        if (Rename(Path + "-next", Path) != 0) throw new IOException($"{Path} can't lead to {place}: {Marshal.GetLastPInvokeErrorMessage()}");
    }

    [DllImport("libc", EntryPoint = "rename", SetLastError = true)]
    private static extern int Rename([MarshalAs(UnmanagedType.LPUTF8Str)] string from, [MarshalAs(UnmanagedType.LPUTF8Str)] string to);
}
