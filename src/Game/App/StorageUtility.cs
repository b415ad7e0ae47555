using System.Security.Cryptography;
using System.Text;

namespace Pawnhollow;

/// <summary>Names of the progress files in the data folder.</summary>
public static class StorageUtility
{
    /// <summary>Storage id of the data that belongs to the whole app instead of a profile.</summary>
    public const string AppId = "app";

    private const int MaxNameLength = 100;

    /// <summary>Maximum wait in seconds for a file that another program has locked, or for a network folder that is unavailable.</summary>
    private const double Timeout = 5;

    public static string GetAppSavePath() => "data/app.json";

    /// <summary>Path of the backup of a save that lost against a better one from another device.</summary>
    public static string GetKeptSavePath(string profileId) => $"{GetProfileSavePath(profileId)}.kept";

    /// <summary>Path of the <see cref="CloudSyncRecord"/>.</summary>
    public static string GetCloudNotePath(string profileId) => $"{GetProfileSavePath(profileId)}.cloud";

    /// <summary>Waits until the save of a profile can be read, for 5 seconds at most.</summary>
    public static async Task WaitForProfile(this DataFolder folder, string profileId)
    {
        var path = GetProfileSavePath(profileId);
        if (!folder.CanRead(path)) await Until(() => folder.CanRead(path), Timeout);
    }

    /// <summary>
    /// Deletes all files of a profile. Damaged copies of the app's data and of the preferences may still contain the child's name, so these
    /// are deleted too.
    /// </summary>
    public static void DeleteProfile(this DataFolder folder, string profileId)
    {
        foreach (var path in new[] { GetProfileSavePath(profileId), GetKeptSavePath(profileId), GetCloudNotePath(profileId) }) folder.Delete(path);
        foreach (var path in new[] { GetAppSavePath(), Preferences.FileName }) folder.DeleteCopies(path);
    }

    /// <summary>
    /// Ids come from servers. Escaping keeps the path inside the folder; an id that is too long for a file name is cut and ends with its
    /// hash.
    /// </summary>
    public static string GetProfileSavePath(string profileId)
    {
        var name = Uri.EscapeDataString(profileId);
        if (name.Length <= MaxNameLength) return $"data/profile_{name}.json";
        var hash = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(profileId)));
        return $"data/profile_{name[..MaxNameLength]}-{hash}.json";
    }
}
