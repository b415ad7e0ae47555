using System.Globalization;
using System.Text;

namespace Pawnhollow.Core;

/// <summary>
/// Writes log entries with their time to a file. A full file replaces the previous one, so that there are never more than two.
/// </summary>
public sealed class FileLogger : ILogAppender
{
    private readonly object gate = new();
    private readonly TimeProvider calendar;
    private readonly int maxSize;
    private readonly Func<bool> isThere;
    private readonly string previousPath;

    public FileLogger(FileLoggerSettings settings, TimeProvider calendar)
    {
        this.calendar = calendar;
        FilePath = Path.GetFullPath(settings.FilePath);
        (maxSize, isThere) = (settings.MaxSize, settings.IsFolderAvailable);
        if (!Path.HasExtension(FilePath)) throw new ArgumentException("file path must contain an extension");
        previousPath = Path.ChangeExtension(FilePath, null) + "-prev" + Path.GetExtension(FilePath);
    }

    public string FilePath { get; }

    /// <summary>Ignores write errors, since there is no other place to report them.</summary>
    public void Log(LogEntry entry)
    {
        var hasTrace = entry.Kind is LogKind.Log or LogKind.Exception && entry.StackTrace.Length > 0;
        var trace = hasTrace ? $"\nStackTrace: {entry.StackTrace}" : "";
        var time = calendar.UtcNow.ToString("yyyy-MM-ddTHH:mm:ss.FFFZ", CultureInfo.InvariantCulture);
        var bytes = Encoding.UTF8.GetBytes($"[{time}] {entry.Kind}: {entry.Message}{trace}\n\n");
        lock (gate)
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
}
