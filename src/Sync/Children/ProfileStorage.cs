namespace Pawnhollow.Sync;

/// <summary>The location of a profile in the cloud.</summary>
/// <param name="Service">The client for the storage.</param>
/// <param name="Folder">The start of all paths, without a slash at the end.</param>
public sealed record ProfileStorage(ICloudStorageServiceWithRefreshableToken Service, string Folder)
{
    /// <summary>The path of the progress.</summary>
    public string PathOfState => GetCloudResourcePath("state");

    /// <summary>
    /// The folder in the storage of a family, where one token opens the files of all profiles. At school, where each pupil has a storage,
    /// the folder is only the id of the app.
    /// </summary>
    public static string FolderOf(IProfile profile, string appId) => $"{Uri.EscapeDataString(profile.IdInAccount)}/{appId}";

    public string GetCloudResourcePath(string resource) => $"{Folder}/{resource}";
}
