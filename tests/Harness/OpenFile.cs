using System.Text;

namespace Pawnhollow.Tests;

/// <summary>
/// Reads a file that the game may be writing. On Windows, the methods of <see cref="File"/> would fail then, or make the game fail.
/// </summary>
public static class OpenFile
{
    public static byte[] ReadAllBytes(string path)
    {
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        var bytes = new byte[file.Length];
        file.ReadExactly(bytes);
        return bytes;
    }

    public static string ReadAllText(string path) => Encoding.UTF8.GetString(ReadAllBytes(path));
}
