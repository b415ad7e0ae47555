using System.Security.Cryptography;

namespace Pawnhollow.Shelf;

public static class MD5Utility
{
    /// <summary>In 32 digits and small letters, as tools print it.</summary>
    public static string CalculateHexEncodedMD5Hash(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));
}
