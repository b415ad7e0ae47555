using System.Globalization;

namespace Pawnhollow.Sync;

/// <summary>Reads notes as what they mean. One that is missing is an error, never a guess.</summary>
public static class MetadataHolderExtensions
{
    private static readonly string[] ManagedMetadataFields = [MetadataField.CreatedOn, MetadataField.LastModified];

    public static string GetIdentifier(this IMetadataHolder holder) => holder.Get(MetadataField.Identifier);

    public static string GetMD5Hash(this IMetadataHolder holder) => holder.Get(MetadataField.Md5Hash);

    /// <summary>The hash of the file, under whichever name the storage tells it; empty when it tells none.</summary>
    public static string GetFileHash(this IMetadataHolder holder) => holder.Metadata.GetValueOrDefault(MetadataField.ContentMD5) is { Length: > 0 } hash
        ? hash
        : holder.Metadata.GetValueOrDefault(MetadataField.Md5Hash, "");

    public static int GetDataFormatInt(this IMetadataHolder holder) =>
        int.Parse(holder.Get(MetadataField.DataFormatInt), CultureInfo.InvariantCulture);

    public static DateTime GetLastModifiedDateTime(this IMetadataHolder holder) =>
        CloudStorageUtility.DeserializeDateTime(holder.Get(MetadataField.LastModified));

    /// <summary>Only those that the storage does not write itself, so that they can be sent.</summary>
    public static IReadOnlyDictionary<string, string> GetUnmanagedMetadata(this IMetadataHolder holder) =>
        ManagedMetadataFields.Any(holder.Metadata.ContainsKey)
            ? holder.Metadata.Where(note => !ManagedMetadataFields.Contains(note.Key)).ToDictionary()
            : holder.Metadata;

    /// <summary>What travels as the name of a header has no case, so others could not be told apart when they come back.</summary>
    internal static void AssertLowerCase(IReadOnlyDictionary<string, string> metadata)
    {
        if (metadata.Keys.FirstOrDefault(key => key.Any(char.IsUpper)) is { } wrong)
            throw new InvalidOperationException(
                $"Metadata KeyValuePair Key: \"{wrong}\" contains uppercase letters! Metadata keys MUST be lowercase.");
    }

    private static string Get(this IMetadataHolder holder, string field) => holder.Metadata.TryGetValue(field, out var value)
        ? value
        : throw new KeyNotFoundException($"The storage tells no \"{field}\" of a file, only {string.Join(", ", holder.Metadata.Keys)}.");
}
