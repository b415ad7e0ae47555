using System.Runtime.InteropServices;

namespace Pawnhollow.Engine;

/// <summary>The steps by which a file reaches the disk, one by one, so that a test can let each of them fail.</summary>
public class FileSystem
{
    /// <summary>Tells how long the data folder has been away.</summary>
    public virtual TimeProvider Clock => TimeProvider.System;

    /// <summary>The home of the user.</summary>
    public virtual string Home => Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);

    /// <summary>How long the game still tries to write when it has ended.</summary>
    public virtual TimeSpan LastTries => TimeSpan.FromSeconds(3);

    public virtual Stream Create(string path) => PrivateFiles.Open(path, FileMode.Create, FileAccess.Write, FileShare.None);

    public virtual void Write(Stream stream, ReadOnlySpan<byte> bytes) => stream.Write(bytes);

    /// <summary>Returns when the bytes would survive a pulled plug.</summary>
    public virtual void Flush(Stream stream) => ((FileStream)stream).Flush(true);

    /// <summary>Returns when the new name would survive it too: many systems keep names back for seconds unless they are asked.</summary>
    public virtual void Replace(string from, string to)
    {
        File.Move(from, to, true);
        if (!OperatingSystem.IsWindows()) FlushFolder(Path.GetDirectoryName(to)!);
    }

    public virtual void Delete(string path) => File.Delete(path);

    /// <summary>.NET opens no folders. Where the system refuses as well, the name follows a little later.</summary>
    private static void FlushFolder(string path)
    {
        var folder = Open(path, 0);
        if (folder < 0) return;
        _ = Flush(folder);
        _ = Close(folder);
    }

    [DllImport("libc", EntryPoint = "open")]
    private static extern int Open([MarshalAs(UnmanagedType.LPUTF8Str)] string path, int how);

    [DllImport("libc", EntryPoint = "fsync")]
    private static extern int Flush(int file);

    [DllImport("libc", EntryPoint = "close")]
    private static extern int Close(int file);
}
