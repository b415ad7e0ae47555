namespace Pawnhollow.Sync;

/// <summary>The place of a child in the cloud.</summary>
/// <param name="Service">Opens it.</param>
/// <param name="Folder">The first part of all its paths, without a slash at the end.</param>
public sealed record ProfileStorage(ICloudStorageServiceWithRefreshableToken Service, string Folder)
{
    /// <summary>Where its progress lies.</summary>
    public string PathOfState => GetCloudResourcePath("state");

    /// <summary>In a family, where one token opens the storage of all children. At school it is only the id of the app.</summary>
    public static string FolderOf(IProfile profile, string appId) => $"{Uri.EscapeDataString(profile.Id)}/{appId}";

    public string GetCloudResourcePath(string resource) => $"{Folder}/{resource}";
}
