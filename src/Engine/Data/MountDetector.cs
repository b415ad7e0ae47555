namespace Pawnhollow.Engine;

/// <summary>Knows of folders that come by themselves a little later than the game, as a home on the network or a stick does.</summary>
internal static class MountDetector
{
    /// <summary>Here sticks and shares get folders of their own, beside those that are there already.</summary>
    private static readonly string[] Harbours = ["/media", "/run/media", "/mnt", "/net", "/Volumes"];

    /// <summary>Whether a missing folder may still come. Where it is only that nobody can make it, waiting does not help.</summary>
    public static bool MayCome(string folder, string home)
    {
        // A home that is there brings nothing more.
        if (home.Length > 0 && IsIn(home, folder)) return !DataFolderLock.Holds(home);
        for (var place = folder; place is not null; place = Path.GetDirectoryName(place))
        {
            // Where a network or a disk will be, there is nothing yet.
            if (Directory.Exists(place)) return !DataFolderLock.Holds(place) || Harbours.Any(harbour => harbour == place || IsIn(harbour, place));
            // A link leads there already.
            if (new FileInfo(place).LinkTarget is not null) return true;
        }
        // Not even its drive is there.
        return true;
    }

    private static bool IsIn(string folder, string place) => place.StartsWith(folder + Path.DirectorySeparatorChar, StringComparison.Ordinal);
}
