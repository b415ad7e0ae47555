using System.Security.Cryptography;
using System.Text;

namespace Pawnhollow;

/// <summary>The names of the files in the data folder that hold progress.</summary>
public static class StorageUtility
{
    /// <summary>The id of what belongs to the whole app, and to no single child.</summary>
    public const string AppId = "app";

    private const int LongestName = 100;

    /// <summary>Another program may hold a file for a moment, or a whole folder on the network is away. In seconds.</summary>
    private const double Timeout = 5;

    public static string GetAppSavePath() => "data/app.json";

    /// <summary>Where a snapshot of a child's file lies that has lost against another.</summary>
    public static string GetKeptSavePath(string profileId) => $"{GetProfileSavePath(profileId)}.kept";

    /// <summary>What this device knows of the copy in the cloud.</summary>
    public static string GetCloudNotePath(string profileId) => $"{GetProfileSavePath(profileId)}.cloud";

    /// <summary>Waits until the file of a child can be read, as long as that is worth it.</summary>
    public static async Task WaitForProfile(this DataFolder folder, string profileId)
    {
        var path = GetProfileSavePath(profileId);
        if (!folder.CanRead(path)) await Until(() => folder.CanRead(path), Timeout);
    }

    /// <summary>
    /// Deletes all files of a child. Its name may still stand in damaged files that were kept, of the app and of the preferences, so these go
    /// too.
    /// </summary>
    public static void DeleteProfile(this DataFolder folder, string profileId)
    {
        foreach (var path in new[] { GetProfileSavePath(profileId), GetKeptSavePath(profileId), GetCloudNotePath(profileId) }) folder.Delete(path);
        foreach (var path in new[] { GetAppSavePath(), Preferences.FileName }) folder.DeleteCopies(path);
    }

    /// <summary>
    /// Ids come from outside, so whatever could lead elsewhere is written in another way, and one that is longer than the name of a
    /// file may be ends with its hash.
    /// </summary>
    public static string GetProfileSavePath(string profileId)
    {
        var name = Uri.EscapeDataString(profileId);
        if (name.Length <= LongestName) return $"data/profile_{name}.json";
        var hash = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(profileId)));
        return $"data/profile_{name[..LongestName]}-{hash}.json";
    }
}
