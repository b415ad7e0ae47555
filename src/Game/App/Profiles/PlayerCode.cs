using System.Security.Cryptography;
using System.Text;

namespace Pawnhollow;

/// <summary>
/// A number from 1 to 1000 for the name of a profile. Saves contain it in place of the name, because problem reports send saves to the developers.
/// </summary>
public static class PlayerCode
{
    private const uint Count = 1000;

    /// <summary>Returns the same code for "Tim" and "tim".</summary>
    public static int Of(string name) =>
        (int)(BitConverter.ToUInt32(SHA256.HashData(Encoding.UTF8.GetBytes(name.Trim().ToUpperInvariant()))) % Count) + 1;
}
