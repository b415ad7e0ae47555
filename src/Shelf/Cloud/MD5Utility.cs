using System.Security.Cryptography;

namespace Pawnhollow.Shelf;

public static class MD5Utility
{
    /// <summary>Returns the hash as 32 lowercase hex digits, as command line tools print it.</summary>
    public static string CalculateHexEncodedMD5Hash(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));
}
