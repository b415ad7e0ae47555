namespace Pawnhollow.Engine;

/// <summary>Detects folders that may be mounted a little after the game starts, such as a network home directory or a USB stick.</summary>
internal static class MountDetector
{
    /// <summary>Folders in which drives and network shares are mounted next to existing ones.</summary>
    private static readonly string[] MountRoots = ["/media", "/run/media", "/mnt", "/net", "/Volumes"];

    /// <summary>
    /// Whether a missing folder may still be mounted. False if its home directory or drive is mounted already: waiting won't help then.
    /// </summary>
    public static bool MayBeMounted(string folder, string home)
    {
        // If the home directory has files, it is mounted already: waiting won't make the folder appear.
        if (home.Length > 0 && IsIn(home, folder)) return !DataFolderLock.HasEntries(home);
        for (var path = folder; path is not null; path = Path.GetDirectoryName(path))
        {
            // An empty folder may be a mount point.
            if (Directory.Exists(path)) return !DataFolderLock.HasEntries(path) || MountRoots.Any(root => root == path || IsIn(root, path));
            // A symbolic link whose target is not mounted yet.
            if (new FileInfo(path).LinkTarget is not null) return true;
        }
        // Not even the drive exists yet.
        return true;
    }

    private static bool IsIn(string folder, string path) => path.StartsWith(folder + Path.DirectorySeparatorChar, StringComparison.Ordinal);
}
