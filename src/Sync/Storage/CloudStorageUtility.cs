using System.Globalization;
using System.Net;
using System.Security.Cryptography;

namespace Pawnhollow.Sync;

/// <summary>The limits of all storages, and their formats for times and hashes.</summary>
public static class CloudStorageUtility
{
    public const int UriMaxLength = 896;

    public const int MaxRequestBodySize = 32_000_000;

    public static string SerializeDateTime(DateTime time) => time.ToString("o", CultureInfo.InvariantCulture);

    /// <summary>Parses a time in any format of the storages. A time without a zone is UTC, never local time.</summary>
    public static DateTime DeserializeDateTime(string text) =>
        DateTime.Parse(text, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal);

    public static string CalculateBase64EncodedMD5(byte[] bytes) => Convert.ToBase64String(MD5.HashData(bytes));

    public static void AssertUriLength(string resourcePath)
    {
        if (resourcePath.Length > UriMaxLength)
            throw new CloudStorageBackendException(HttpStatusCode.RequestUriTooLong, $"Resource path {resourcePath} is too long");
    }

    public static void AssertRequestBodySize(byte[] file)
    {
        if (file.Length > MaxRequestBodySize)
            throw new CloudStorageBackendException(
                HttpStatusCode.RequestEntityTooLarge, "The request body is too large and exceeds the maximum permissible limit");
    }
}
