using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Pawnhollow.Engine;

/// <summary>The single steps of reading and writing a file, so that tests can make each of them fail.</summary>
public class FileSystem
{
    /// <summary>
    /// Maximum number of attempts to replace a file, which take a second in total. A slow virus scanner locks each new file, so creating
    /// another one would not help.
    /// </summary>
    private const int MaxTries = 100;

    /// <summary>Delay between two attempts, in milliseconds.</summary>
    private const int RetryDelay = 10;

    /// <summary>Measures how long the data folder has been unavailable.</summary>
    public virtual TimeProvider Clock => TimeProvider.System;

    /// <summary>The user's home directory.</summary>
    public virtual string Home => Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);

    /// <summary>How long failed writes are repeated after the game has ended.</summary>
    public virtual TimeSpan ShutdownRetryTime => TimeSpan.FromSeconds(3);

    public virtual void Read(Stream stream, Span<byte> bytes) => stream.ReadExactly(bytes);

    public virtual Stream Create(string path) => PrivateFiles.Open(path, FileMode.Create, FileAccess.Write, FileShare.None);

    public virtual void Write(Stream stream, ReadOnlySpan<byte> bytes) => stream.Write(bytes);

    /// <summary>Writes the mark of the game into the empty lock file.</summary>
    public virtual void WriteMark(SafeFileHandle file, ReadOnlySpan<byte> mark) => RandomAccess.Write(file, mark, 0);

    /// <summary>Returns when the data would survive a power failure.</summary>
    public virtual void Flush(Stream stream) => ((FileStream)stream).Flush(true);

    /// <summary>
    /// Returns when the new name would survive a power failure too: many systems write names seconds later unless they are flushed.
    /// </summary>
    public virtual void Replace(string from, string to)
    {
        Move(from, to);
        if (!OperatingSystem.IsWindows()) FlushFolder(Path.GetDirectoryName(to)!);
    }

    public virtual void Delete(string path) => File.Delete(path);

    protected virtual void Rename(string from, string to) => File.Move(from, to, true);

    /// <summary>
    /// Replaces a file with another one. Windows and its network folders refuse that while a virus scanner or another game reads one of them,
    /// so this retries.
    /// </summary>
    private void Move(string from, string to)
    {
        for (var tries = MaxTries; ; tries--)
        {
            try
            {
                Rename(from, to);
                return;
            }
            catch (Exception exception) when (tries > 1 && exception is IOException or UnauthorizedAccessException)
            {
                Thread.Sleep(RetryDelay);
            }
        }
    }

    /// <summary>
    /// Flushes a folder by system calls, since .NET can't open folders. If that fails, the system writes the new name a little later.
    /// </summary>
    private static void FlushFolder(string path)
    {
        var folder = Open(path, 0);
        if (folder < 0) return;
        _ = Flush(folder);
        _ = Close(folder);
    }

    [DllImport("libc", EntryPoint = "open")]
    private static extern int Open([MarshalAs(UnmanagedType.LPUTF8Str)] string path, int flags);

    [DllImport("libc", EntryPoint = "fsync")]
    private static extern int Flush(int file);

    [DllImport("libc", EntryPoint = "close")]
    private static extern int Close(int file);
}
