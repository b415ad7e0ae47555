namespace Pawnhollow.Sync;

/// <summary>Names of the metadata fields that the storages and the game use.</summary>
public static class MetadataField
{
    /// <summary>Identifies the version of the file. The format depends on the storage.</summary>
    public const string Identifier = "identifier";

    public const string Md5Hash = "md5hash";

    public const string FileName = "filename";

    /// <summary>Version of the game that has written the file.</summary>
    public const string AppVersion = "app_version";

    public const string DataFormatInt = "data_format_int";

    public const string DataGeneration = "data_generation";

    public const string ETag = "etag";

    /// <summary>Set by the storage, like <see cref="LastModified"/>. The game removes both before it uploads.</summary>
    public const string CreatedOn = "createdon";

    public const string LastModified = "last-modified";

    public const string ContentLength = "content-length";

    public const string ContentMD5 = "content-md5";

    public const string ContentType = "content-type";
}
