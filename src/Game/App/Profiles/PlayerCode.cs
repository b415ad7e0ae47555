using System.Security.Cryptography;
using System.Text;

namespace Pawnhollow;

/// <summary>
/// A number from 1 to 1000 for the name of a profile. Saves contain it in place of the name, because problem reports send saves to the developers.
/// </summary>
public static class PlayerCode
{
    private const uint Count = 1000;

    /// <summary>Returns the same code for "Tim", "tim" and "Tim 2", because the game adds such a number to duplicates.</summary>
    public static int Of(string name)
    {
        var text = name.TrimEnd('0', '1', '2', '3', '4', '5', '6', '7', '8', '9').Trim().ToUpperInvariant();
        return (int)(BitConverter.ToUInt32(SHA256.HashData(Encoding.UTF8.GetBytes(text))) % Count) + 1;
    }
}
