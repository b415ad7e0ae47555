using System.Globalization;
using System.Text;

namespace Pawnhollow.Core;

/// <summary>
/// Writes log entries with their time to a file, in order and on another thread, because a network folder may not respond for a while. A
/// full file replaces the previous one, so that there are never more than two.
/// </summary>
public sealed class FileLogger : ILogAppender, ILateDisposable
{
    /// <summary>Maximum time that the caller waits for the file.</summary>
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(1);

    private readonly Queue<byte[]> waiting = [];
    private readonly TimeProvider calendar;
    private readonly int maxSize;
    private readonly bool isSynchronous;
    private readonly Func<bool> isThere;
    private readonly string previousPath;
    private bool isWriting;

    /// <summary>Whether waiting for the log file has timed out. Until a write succeeds, the game does not wait for it again.</summary>
    private bool isStuck;

    public FileLogger(FileLoggerSettings settings, TimeProvider calendar)
    {
        this.calendar = calendar;
        FilePath = Path.GetFullPath(settings.FilePath);
        (maxSize, isSynchronous, isThere) = (settings.MaxSize, settings.IsSynchronous, settings.IsFolderAvailable);
        if (!Path.HasExtension(FilePath)) throw new ArgumentException("file path must contain an extension");
        previousPath = Path.ChangeExtension(FilePath, null) + "-prev" + Path.GetExtension(FilePath);
    }

    public string FilePath { get; }

    /// <summary>Waits for the file only after an exception, because the game may end with it.</summary>
    public void Log(LogEntry entry)
    {
        var hasTrace = entry.Kind is LogKind.Log or LogKind.Exception && entry.StackTrace.Length > 0;
        var trace = hasTrace ? $"\nStackTrace: {entry.StackTrace}" : "";
        var time = calendar.UtcNow.ToString("yyyy-MM-ddTHH:mm:ss.FFFZ", CultureInfo.InvariantCulture);
        var bytes = Encoding.UTF8.GetBytes($"[{time}] {entry.Kind}: {entry.Message}{trace}\n\n");
        lock (waiting)
        {
            if (isSynchronous)
            {
                Write(bytes);
                return;
            }
            waiting.Enqueue(bytes);
            if (!isWriting) ThreadPool.UnsafeQueueUserWorkItem(logger => logger.WriteAll(), this, preferLocal: false);
            isWriting = true;
        }
        if (entry.Kind == LogKind.Exception) Flush();
    }

    public void LateDispose() => Flush();

    /// <summary>Waits until all entries are in the file, but not longer than <see cref="Timeout"/>.</summary>
    private void Flush()
    {
        lock (waiting)
        {
            while (isWriting && !isStuck) isStuck = !Monitor.Wait(waiting, Timeout);
        }
    }

    private void WriteAll()
    {
        while (true)
        {
            byte[]? bytes;
            lock (waiting)
            {
                isWriting = waiting.TryDequeue(out bytes);
                if (!isWriting) Monitor.PulseAll(waiting);
            }
            if (bytes is null) return;
            Write(bytes);
            lock (waiting) isStuck = false;
        }
    }

    /// <summary>Ignores write errors, since there is no other place to report them.</summary>
    private void Write(byte[] bytes)
    {
        try
        {
            // If the data folder is unavailable, don't create another one in its place: it will come back.
            if (!isThere()) return;
            PrivateFiles.CreateFolder(Path.GetDirectoryName(FilePath)!);
            if (new FileInfo(FilePath) is { Exists: true } file && file.Length > maxSize) File.Move(FilePath, previousPath, true);
            using var stream = PrivateFiles.Open(FilePath, FileMode.Append, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete);
            stream.Write(bytes);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
        }
    }
}
