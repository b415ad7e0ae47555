namespace Pawnhollow.Engine;

/// <summary>
/// Locks the data folder by keeping a file open while the game runs, so that two games never write there. The file remains when the game
/// ends: if it is missing, the folder was never used or is unavailable, such as a network home directory that is not mounted.
/// </summary>
/// <remarks>
/// Some network file systems let two computers lock the same file, or lose the lock while one of them sleeps. So each game also writes a
/// random mark into the file. A game that finds the mark of a later one has lost the folder.
/// </remarks>
internal sealed class DataFolderLock(string folder, FileSystem fileSystem) : IDisposable
{
    public const string FileName = "in-use";

    /// <summary>Error codes for a file that is locked by another process, on Linux, macOS and Windows.</summary>
    private static readonly int[] FileLockedErrors = [11, 35, unchecked((int)0x80070020)];

    /// <summary>Time before a missing folder is recreated. Usually it comes back after a moment.</summary>
    private static readonly TimeSpan RecreateTimeout = TimeSpan.FromSeconds(2);

    private readonly string path = Path.Combine(folder, FileName);
    private readonly byte[] mark = Guid.NewGuid().ToByteArray();
    private readonly Lock gate = new();
    private FileStream? file;
    private long? missingSince;

    /// <summary>
    /// Whether another game has taken the folder. This is final: otherwise the two would keep overwriting each other's files.
    /// </summary>
    public bool IsLost { get; private set; }

    /// <summary>Why the last attempt to lock the folder failed; null while this game has the lock.</summary>
    public Exception? Failure { get; private set; }

    /// <summary>
    /// Whether the folder already had this game's mark when it was locked last, so it is the same folder. A network may lose the lock.
    /// </summary>
    public bool HadMark { get; private set; }

    public bool Exists => File.Exists(path);

    /// <summary>Whether the folder is missing or empty. If only the lock file is missing, a cleanup program has deleted it.</summary>
    public bool IsUnavailable => !Exists && IsEmpty;

    /// <summary>Whether the folder has no files except the lock file.</summary>
    public bool IsEmpty => !HasEntries(folder, besides: path);

    /// <summary>Whether a folder exists and has any entry other than <paramref name="besides"/>.</summary>
    public static bool HasEntries(string folder, string besides = "")
    {
        try
        {
            return Directory.EnumerateFileSystemEntries(folder).Any(one => one != besides);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>Whether the folder exists and this game has the lock.</summary>
    public bool Holds()
    {
        lock (gate) return !IsLost && IsHeld();
    }

    /// <summary>Locks the folder, which is created if necessary, and returns whether this game may write.</summary>
    /// <param name="atOnce">Creates a missing folder immediately, without giving it time to come back.</param>
    /// <param name="isNew">Whether the lock was taken anew: the folder may be another one, or have other files than before.</param>
    public bool Take(bool atOnce, out bool isNew)
    {
        lock (gate)
        {
            isNew = false;
            if (IsLost) return false;
            if (IsHeld()) return true;
            if (IsLost) return false;
            if (!atOnce && IsUnavailable)
            {
                missingSince ??= fileSystem.Clock.GetTimestamp();
                if (fileSystem.Clock.GetElapsedTime(missingSince.Value) < RecreateTimeout) return false;
            }
            try
            {
                PrivateFiles.CreateFolder(folder);
                // Close the old file first: it may be the same one, which can't be locked twice.
                file?.Dispose();
                file = null;
                file = PrivateFiles.Open(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, 1);
                HadMark = HasMark(out _);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                IsLost = FileLockedErrors.Contains(exception.HResult);
                Failure = exception;
                return false;
            }
            WriteMark(mark);
            isNew = true;
            return ResetFailure();
        }
    }

    public void Dispose()
    {
        lock (gate)
        {
            if (!IsLost && IsHeld()) WriteMark([]);
            file?.Dispose();
        }
    }

    /// <summary>
    /// Whether the lock is still valid. A cleanup program may have deleted the file, and another game may have started since.
    /// </summary>
    private bool IsHeld()
    {
        try
        {
            if (file is null || File.GetLastWriteTimeUtc(path) != File.GetLastWriteTimeUtc(file.SafeFileHandle)) return false;
            if (HasMark(out var isOther)) return ResetFailure();
            if (isOther)
            {
                IsLost = true;
                Failure = new IOException($"Another game has written its mark into {path}.");
                return false;
            }
            // The file is empty: the other game has ended, or the disk was full when this game started.
            WriteMark(mark);
            return ResetFailure();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>Resets the failure of earlier attempts, and returns true.</summary>
    private bool ResetFailure()
    {
        (Failure, missingSince) = (null, null);
        return true;
    }

    private bool HasMark(out bool isOther)
    {
        Span<byte> found = stackalloc byte[mark.Length];
        var length = RandomAccess.Read(file!.SafeFileHandle, found, 0);
        var isOurs = found.SequenceEqual(mark);
        isOther = length > 0 && !isOurs;
        return isOurs;
    }

    /// <summary>
    /// Writes the random mark of this game into the lock file, or an empty one at the end. Errors are ignored, because the file is locked
    /// without a mark too. After an error the file is empty: anything else would look like the mark of another game.
    /// </summary>
    private void WriteMark(ReadOnlySpan<byte> bytes)
    {
        try
        {
            RandomAccess.SetLength(file!.SafeFileHandle, 0);
            if (bytes.Length > 0) fileSystem.WriteMark(file.SafeFileHandle, bytes);
            // IsHeld compares this time. Set it explicitly, because Windows would change it again later.
            if (OperatingSystem.IsWindows()) File.SetLastWriteTimeUtc(file.SafeFileHandle, File.GetLastWriteTimeUtc(file.SafeFileHandle));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
        }
    }
}
