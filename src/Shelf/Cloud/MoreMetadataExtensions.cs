/*
 * Looks up single metadata entries by their MetadataField key, mostly as raw text; the data
 * generation is parsed to a number and the creation time to a date. The clean-up method instead
 * edits the holder's own metadata in place.
 */
using System.Globalization;

namespace Pawnhollow.Shelf;

/// <summary>Reads file metadata that no game uses yet. Throws if a field is missing.</summary>
public static class MoreMetadataExtensions
{
    extension(IMetadataHolder holder)
    {
        public string GetETag() => holder.Metadata[MetadataField.ETag];

        public string GetContentLength() => holder.Metadata[MetadataField.ContentLength];

        public string GetContentType() => holder.Metadata[MetadataField.ContentType];

        public string GetContentMD5() => holder.Metadata[MetadataField.ContentMD5];

        public string GetLastModified() => holder.Metadata[MetadataField.LastModified];

        public string GetCreatedOn() => holder.Metadata[MetadataField.CreatedOn];

        public string GetFileName() => holder.Metadata[MetadataField.FileName];

        public string GetAppVersion() => holder.Metadata[MetadataField.AppVersion];

        // Throws a FormatException if the text is not a whole number.
        public int GetDataGeneration() => int.Parse(holder.Metadata[MetadataField.DataGeneration], CultureInfo.InvariantCulture);

        public DateTime GetCreatedOnDateTime() => CloudStorageUtility.DeserializeDateTime(holder.GetCreatedOn());
    }

    /// <summary>Removes the fields that the storage manages itself. Returns the same holder.</summary>
    public static T CleanManagedMetadataFields<T>(this T holder) where T : IMetadataHolder
    {
        // The cast fails if the dictionary behind Metadata does not implement the writable
        // interface.
        var notes = (IDictionary<string, string>)holder.Metadata;
        // ToArray finishes the query before the first removal, so the keys are not enumerated
        // while the dictionary changes.
        foreach (var name in notes.Keys.Except(holder.GetUnmanagedMetadata().Keys).ToArray()) notes.Remove(name);
        return holder;
    }
}
