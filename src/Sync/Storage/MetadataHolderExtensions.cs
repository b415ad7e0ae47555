using System.Globalization;

namespace Pawnhollow.Sync;

/// <summary>Reads metadata fields as typed values. Throws if a field is missing, except in <see cref="GetFileHash"/>.</summary>
public static class MetadataHolderExtensions
{
    private static readonly string[] ManagedMetadataFields = [MetadataField.CreatedOn, MetadataField.LastModified];

    public static string GetIdentifier(this IMetadataHolder holder) => holder.Get(MetadataField.Identifier);

    public static string GetMD5Hash(this IMetadataHolder holder) => holder.Get(MetadataField.Md5Hash);

    /// <summary>The hash of the file, from the field that this storage uses; empty if there is none.</summary>
    public static string GetFileHash(this IMetadataHolder holder) => holder.Metadata.GetValueOrDefault(MetadataField.ContentMD5) is { Length: > 0 } hash
        ? hash
        : holder.Metadata.GetValueOrDefault(MetadataField.Md5Hash, "");

    public static int GetDataFormatInt(this IMetadataHolder holder) =>
        int.Parse(holder.Get(MetadataField.DataFormatInt), CultureInfo.InvariantCulture);

    public static DateTime GetLastModifiedDateTime(this IMetadataHolder holder) =>
        CloudStorageUtility.DeserializeDateTime(holder.Get(MetadataField.LastModified));

    /// <summary>The fields to upload: all except the two times that the storage sets itself.</summary>
    public static IReadOnlyDictionary<string, string> GetUnmanagedMetadata(this IMetadataHolder holder) =>
        ManagedMetadataFields.Any(holder.Metadata.ContainsKey)
            ? holder.Metadata.Where(field => !ManagedMetadataFields.Contains(field.Key)).ToDictionary()
            : holder.Metadata;

    /// <summary>
    /// Throws if a key has upper-case letters. Keys are sent as names of HTTP headers, which ignore case, so they would come back changed.
    /// </summary>
    internal static void AssertLowerCase(IReadOnlyDictionary<string, string> metadata)
    {
        if (metadata.Keys.FirstOrDefault(key => key.Any(char.IsUpper)) is { } wrong)
            throw new InvalidOperationException(
                $"Metadata KeyValuePair Key: \"{wrong}\" contains uppercase letters! Metadata keys MUST be lowercase.");
    }

    private static string Get(this IMetadataHolder holder, string field) => holder.Metadata.TryGetValue(field, out var value)
        ? value
        : throw new KeyNotFoundException($"The metadata field \"{field}\" is missing. Found: {string.Join(", ", holder.Metadata.Keys)}.");
}
