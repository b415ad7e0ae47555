using System.Runtime.InteropServices;

namespace Pawnhollow.Tests;

/// <summary>
/// A home as it lies on a network: its path leads to the folder, to nowhere, or to an empty place. It changes in one step, so that no game
/// can come in between.
/// </summary>
public sealed class NetworkHome
{
    private readonly string folder;

    public NetworkHome(string path)
    {
        (Path, folder) = (path, path + "-there");
        Directory.CreateDirectory(folder);
        Return();
    }

    public string Path { get; }

    /// <summary>Takes the home away, so that nobody can make another folder at its path either.</summary>
    public void GoAway() => LeadTo(Path + "-nowhere");

    /// <summary>Leaves an empty place where the home was, in which a game can make a folder of its own.</summary>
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
