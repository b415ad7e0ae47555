namespace Pawnhollow.Engine;

/// <summary>
/// Holds a file in the data folder for as long as the game runs, so that no two games write there. The file stays when the game ends:
/// where it is missing, no game has ever been, or the whole folder is away, such as a home on the network.
/// </summary>
/// <remarks>
/// Some networks let two computers hold the same file, or forget who holds it while one sleeps. So each game leaves its own mark in the file as
/// long as it runs, and a game that finds the mark of a later one has lost the folder.
/// </remarks>
internal sealed class DataFolderLock(string folder, TimeProvider clock) : IDisposable
{
    public const string FileName = "in-use";

    /// <summary>What Linux, macOS and Windows say of a file that another process holds.</summary>
    private static readonly int[] Held = [11, 35, unchecked((int)0x80070020)];

    /// <summary>A folder that has gone is mostly back after a moment. Only then is it made anew.</summary>
    private static readonly TimeSpan MakeTimeout = TimeSpan.FromSeconds(2);

    private readonly string path = Path.Combine(folder, FileName);
    private readonly byte[] mark = Guid.NewGuid().ToByteArray();
    private readonly Lock taking = new();
    private FileStream? file;
    private long? goneSince;

    /// <summary>Whether another game has the folder. That is final: two would take turns in overwriting each other.</summary>
    public bool IsLost { get; private set; }

    /// <summary>What was in the way of the last try to take the folder; null when this game has it.</summary>
    public Exception? Failure { get; private set; }

    /// <summary>Whether the folder that was taken last had been this game's before: a network may forget who holds it.</summary>
    public bool HadMark { get; private set; }

    public bool IsThere => File.Exists(path);

    /// <summary>Whether the folder is missing or empty. Where only the guard is missing, a program has tidied up.</summary>
    public bool IsAway => !IsThere && HasNothing;

    /// <summary>Whether no file of a game lies in the folder.</summary>
    public bool HasNothing => !Holds(folder, besides: path);

    /// <summary>Whether a folder is there and holds something.</summary>
    public static bool Holds(string folder, string besides = "")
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

    /// <summary>Whether the folder is there and this game has it.</summary>
    public bool Holds()
    {
        lock (taking) return !IsLost && IsHeld();
    }

    /// <summary>Whether this game may write, also when that means to make the folder.</summary>
    /// <param name="atOnce">Waits for no folder that may come back by itself.</param>
    /// <param name="isNew">Whether the folder is another one than before, or no longer the same.</param>
    public bool Take(bool atOnce, out bool isNew)
    {
        lock (taking)
        {
            isNew = false;
            if (IsLost) return false;
            if (IsHeld()) return true;
            if (IsLost) return false;
            if (!atOnce && IsAway)
            {
                goneSince ??= clock.GetTimestamp();
                if (clock.GetElapsedTime(goneSince.Value) < MakeTimeout) return false;
            }
            try
            {
                PrivateFiles.CreateFolder(folder);
                // It may be this very file, which can't be held twice.
                file?.Dispose();
                file = null;
                file = PrivateFiles.Open(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, 1);
                HadMark = HasMark(out _);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                IsLost = Held.Contains(exception.HResult);
                Failure = exception;
                return false;
            }
            Leave(mark);
            isNew = true;
            return Hold();
        }
    }

    public void Dispose()
    {
        lock (taking)
        {
            if (!IsLost && IsHeld()) Leave([]);
            file?.Dispose();
        }
    }

    /// <summary>A program that tidies up may have deleted the file, and another game may have begun since.</summary>
    private bool IsHeld()
    {
        try
        {
            if (file is null || File.GetLastWriteTimeUtc(path) != File.GetLastWriteTimeUtc(file.SafeFileHandle)) return false;
            if (HasMark(out var isOther)) return Hold();
            if (isOther)
            {
                IsLost = true;
                Failure = new IOException($"Another game has left its mark in {path}.");
                return false;
            }
            // That other game has ended.
            Leave(mark);
            return Hold();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>Whatever was in the way before has gone.</summary>
    private bool Hold()
    {
        (Failure, goneSince) = (null, null);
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

    /// <summary>Without a mark, as on a full disk, the file is held all the same.</summary>
    private void Leave(ReadOnlySpan<byte> bytes)
    {
        try
        {
            RandomAccess.SetLength(file!.SafeFileHandle, bytes.Length);
            RandomAccess.Write(file.SafeFileHandle, bytes, 0);
            // By this time the file is known again, and Windows would change it once more later.
            if (OperatingSystem.IsWindows()) File.SetLastWriteTimeUtc(file.SafeFileHandle, File.GetLastWriteTimeUtc(file.SafeFileHandle));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
        }
    }
}
