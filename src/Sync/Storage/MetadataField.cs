namespace Pawnhollow.Sync;

/// <summary>The names of the notes that storage and games share.</summary>
public static class MetadataField
{
    /// <summary>The version of the file, whatever the storage takes for it.</summary>
    public const string Identifier = "identifier";

    public const string Md5Hash = "md5hash";

    public const string FileName = "filename";

    /// <summary>Which version of the game has written the file.</summary>
    public const string AppVersion = "app_version";

    public const string DataFormatInt = "data_format_int";

    public const string DataGeneration = "data_generation";

    public const string ETag = "etag";

    /// <summary>Written by the storage alone, like the next one.</summary>
    public const string CreatedOn = "createdon";

    public const string LastModified = "last-modified";

    public const string ContentLength = "content-length";

    public const string ContentMD5 = "content-md5";

    public const string ContentType = "content-type";
}
