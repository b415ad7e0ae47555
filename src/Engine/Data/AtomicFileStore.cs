using System.Collections.Concurrent;
using System.Text.Json;

namespace Pawnhollow.Engine;

/// <summary>
/// Reads and writes the files of a <see cref="DataFolder"/>. Replaces each file atomically, and copies a file that this game has not read
/// before it is overwritten.
/// </summary>
internal sealed class AtomicFileStore(string folder, FileSystem fileSystem, Log log)
{
    private const string UnfinishedSuffix = ".new";

    private const string BackupSuffix = ".last";

    /// <summary>Suffix for the copies of files that the game has not read or could not fully parse. A number follows it.</summary>
    private const string CopySuffix = ".unreadable-";

    /// <summary>
    /// Maximum number of copies per file, so that a program that keeps changing a file can't fill the disk. After that, each new copy
    /// replaces the last one.
    /// </summary>
    private const int MaxCopies = 50;

    /// <summary>Error codes for a full disk and for an exhausted quota, on Linux, macOS and Windows.</summary>
    private static readonly int[] DiskFullErrors = [28, 122, 69, unchecked((int)0x80070070), unchecked((int)0x8007050F)];

    /// <summary>Error codes for a damaged sector, on Linux, macOS and Windows.</summary>
    private static readonly int[] DamagedSectorErrors = [5, unchecked((int)0x80070017), unchecked((int)0x8007045D)];

    /// <summary>Maximum file size in bytes. No save comes near it; a larger file is there by mistake and would use up the memory.</summary>
    private const int MaxFileSize = 256 << 20;

    /// <summary>
    /// State of each file when this game last read or wrote it. Bytes is null if the file was deleted or missing, IsOurs is true if this
    /// game wrote or deleted it, Written is its modification time when it was read.
    /// </summary>
    private readonly ConcurrentDictionary<string, (byte[]? Bytes, bool IsOurs, DateTime Written)> known = new();

    public static string BackupNameOf(string name) => name + BackupSuffix;

    public static bool IsBackup(string name) => name.EndsWith(BackupSuffix, StringComparison.Ordinal);

    /// <summary>Returns the name of the file to which a backup belongs. Any other name stays the same.</summary>
    public static string OriginalNameOf(string name) => IsBackup(name) ? name[..^BackupSuffix.Length] : name;

    /// <summary>Whether the name belongs to a complete file, not to an unfinished write.</summary>
    public static bool IsComplete(string name) => !name.EndsWith(UnfinishedSuffix, StringComparison.Ordinal);

    /// <summary>Whether the file exists, or at least its backup if the disk has lost the file.</summary>
    public bool Exists(string name) => File.Exists(PathOf(name)) || File.Exists(PathOf(BackupNameOf(name)));

    public bool IsWrittenHere(string name) => known.TryGetValue(name, out var one) && one.IsOurs;

    /// <summary>
    /// Returns the content of a file when this game last read or wrote it. Null if it never did, or if there was no file.
    /// </summary>
    public byte[]? Recall(string name) => known.TryGetValue(name, out var one) ? one.Bytes : null;

    public bool Knows(string name) => known.ContainsKey(name);

    /// <summary>Remembers that the game looked for the file and did not find it.</summary>
    public void NoteMissing(string name) => known.TryAdd(name, (null, false, default));

    /// <summary>
    /// Returns null if the file does not exist. If it can't be read, returns its last known content, and throws if there is none.
    /// </summary>
    public byte[]? Read(string name)
    {
        if (!File.Exists(PathOf(name))) return null;
        try
        {
            var (bytes, written) = ReadNow(name);
            known[name] = (bytes, IsWrittenHere(name), written);
            return bytes;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException && Recall(name) is not null)
        {
            return Recall(name);
        }
    }

    /// <summary>
    /// Renames a file that the disk can't read any more, so that a new one can be written. Returns false if it may become readable again,
    /// for example because another program has locked it.
    /// </summary>
    public bool SetAsideUnreadable(string name)
    {
        try
        {
            if (!HasDamagedSector(name)) return false;
            log.Warn($"{name} has a damaged sector and was renamed to {Rename(name)}.");
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>Whether the file has exactly this content. False if it can't be read.</summary>
    public bool HasContent(string name, byte[] bytes)
    {
        try
        {
            return new FileInfo(PathOf(name)) is { Exists: true } file && file.Length == bytes.Length
                && File.ReadAllBytes(file.FullName).AsSpan().SequenceEqual(bytes);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    public void Replace(string name, byte[] bytes)
    {
        CopyIfUnread(name);
        KeepUnreadBackup(OriginalNameOf(name));
        try
        {
            ReplaceNow(name, bytes);
        }
        catch (IOException exception) when (IsDiskFull(exception) && IsIntact(OriginalNameOf(name)))
        {
            // Delete the old backup to make room for the new version, then try again.
            var backup = BackupNameOf(OriginalNameOf(name));
            File.Delete(PathOf(backup));
            known.TryRemove(backup, out _);
            try
            {
                ReplaceNow(name, bytes);
            }
            catch (IOException again) when (IsBackup(name) && IsDiskFull(again))
            {
                // There is only room for the file itself, and that is complete. The next save tries again.
                return;
            }
        }
        known[name] = (bytes, true, default);
    }

    /// <summary>
    /// Forgets the files that this game wrote or deleted and whose state on the disk is different now. Returns the content that it had
    /// written to them.
    /// </summary>
    public IEnumerable<(string Name, byte[] Bytes)> ForgetReplaced()
    {
        foreach (var (name, (bytes, isOurs, _)) in known.ToArray())
        {
            if (!isOurs || (bytes is null ? !Exists(name) : HasContent(name, bytes))) continue;
            known.TryRemove(name, out _);
            if (bytes is not null) yield return (name, bytes);
        }
    }

    /// <summary>
    /// Returns the changes that a recreated or older folder lacks: all files that this game wrote or deleted, and those that it read,
    /// unless the folder has a version that is as new.
    /// </summary>
    public IEnumerable<(string Name, byte[]? Bytes)> FindMissing() => known.Where(one => one.Value switch
    {
        (null, var isOurs, _) => isOurs && Exists(one.Key),
        (var bytes, true, _) => !HasContent(one.Key, bytes),
        // For a missing file this returns the year 1601, so it counts as older.
        var (_, _, written) => File.GetLastWriteTimeUtc(PathOf(one.Key)) < written,
    }).Select(one => (one.Key, one.Value.Bytes));

    /// <summary>Deletes a file, its backup and all copies.</summary>
    public void Delete(string name)
    {
        foreach (var one in new[] { name, BackupNameOf(name) })
        {
            known[one] = (null, true, default);
            foreach (var path in new[] { PathOf(one), PathOf(one + UnfinishedSuffix) })
            {
                if (File.Exists(path)) fileSystem.Delete(path);
            }
        }
        foreach (var copy in FindCopies(name)) fileSystem.Delete(PathOf(copy));
    }

    /// <summary>Returns the names of all copies of a file and of its backup.</summary>
    public IReadOnlyList<string> FindCopies(string name)
    {
        var directory = Path.GetDirectoryName(PathOf(name))!;
        if (!Directory.Exists(directory)) return [];
        string[] starts = [PathOf(name) + CopySuffix, PathOf(BackupNameOf(name)) + CopySuffix];
        return [.. Directory.EnumerateFiles(directory)
            .Where(copy => starts.Any(start => copy.StartsWith(start, StringComparison.Ordinal) && int.TryParse(copy.AsSpan(start.Length), out _)))
            .Select(copy => Path.GetRelativePath(folder, copy).Replace('\\', '/'))];
    }

    /// <summary>
    /// Copies a file and returns the name of the copy. Until that succeeds, the file counts as unread and is not overwritten.
    /// </summary>
    public string Copy(string name)
    {
        known.TryRemove(name, out var before);
        // Too large for a save, so move it out of the way without reading it.
        if (new FileInfo(PathOf(name)).Length > MaxFileSize) return Rename(name);
        var bytes = File.ReadAllBytes(PathOf(name));
        var kept = StoreCopy(name, bytes);
        known[name] = (bytes, before.IsOurs, File.GetLastWriteTimeUtc(PathOf(name)));
        return kept;
    }

    /// <summary>Stores data as a copy of the file, unless there is an identical copy, and returns its name.</summary>
    public string StoreCopy(string name, byte[] bytes)
    {
        var copy = CopyNamesOf(name).FirstOrDefault(one => !File.Exists(PathOf(one)) || HasContent(one, bytes), CopyNamesOf(name).Last());
        if (!HasContent(copy, bytes)) ReplaceNow(copy, bytes);
        return copy;
    }

    private static IEnumerable<string> CopyNamesOf(string name) =>
        Enumerable.Range(1, MaxCopies).Select(number => $"{name}{CopySuffix}{number}");

    private static bool IsDiskFull(IOException exception) => DiskFullErrors.Contains(exception.HResult);

    /// <summary>Returns the full path, with backslashes on Windows. <see cref="FindCopies"/> compares it with the paths of existing files.</summary>
    private string PathOf(string name) => Path.GetFullPath(Path.Combine(folder, name));

    private bool HasDamagedSector(string name)
    {
        try
        {
            ReadNow(name);
            return false;
        }
        catch (IOException exception) when (DamagedSectorErrors.Contains(exception.HResult))
        {
            return true;
        }
    }

    private (byte[] Bytes, DateTime Written) ReadNow(string name)
    {
        // Let other programs write meanwhile, because the log is read while it is written.
        using var file = new FileStream(PathOf(name), FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        if (file.Length > MaxFileSize) throw new IOException($"{PathOf(name)} has {file.Length} bytes, which is too large for a save.");
        var bytes = new byte[file.Length];
        fileSystem.Read(file, bytes);
        return (bytes, File.GetLastWriteTimeUtc(file.SafeFileHandle));
    }

    /// <summary>Gives a file the name of a copy, without reading it.</summary>
    private string Rename(string name)
    {
        var target = CopyNamesOf(name).FirstOrDefault(copy => !File.Exists(PathOf(copy)), CopyNamesOf(name).Last());
        File.Move(PathOf(name), PathOf(target), true);
        known.TryRemove(name, out _);
        return target;
    }

    /// <summary>Whether the file on the disk is complete JSON, so that it can do without its backup.</summary>
    private bool IsIntact(string name)
    {
        try
        {
            var bytes = File.ReadAllBytes(PathOf(name));
            using var json = JsonDocument.Parse(bytes);
            return TrailingChecksum.Verify(bytes) != false;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or JsonException)
        {
            return false;
        }
    }

    /// <summary>
    /// Copies the file if its content is not what this game last read or wrote, and then its unread backup too: another game may have
    /// written them, or an adult may have restored an old save. The backup may contain even more progress than the file.
    /// </summary>
    private void CopyIfUnread(string name)
    {
        if (IsBackup(name)
            || Recall(name) is { } bytes && (HasContent(name, bytes) || !File.Exists(PathOf(name)))) return;
        if (known.TryGetValue(name, out var before) && before is { Bytes: null, IsOurs: true })
        {
            // This game deleted the file, but it came back with its folder: delete it again.
            Delete(name);
            return;
        }
        foreach (var one in new[] { name, BackupNameOf(name) })
        {
            if (!File.Exists(PathOf(one))) continue;
            // Throws if another program has locked the file: then the write is tried again later, and the content is compared.
            File.OpenRead(PathOf(one)).Dispose();
            if (Recall(one) is { } seen && HasContent(one, seen)) continue;
            log.Warn($"{one} has content that this game has not read. It was copied to {Copy(one)} before it is overwritten.");
        }
    }

    /// <summary>
    /// Renames the backup of a file to a copy if its content differs from that of the file. If another program had locked the file until the
    /// last game ended, only the backup has the newest progress. The times of the files prove nothing: an adult may have restored an old save.
    /// </summary>
    private void KeepUnreadBackup(string name)
    {
        var backup = BackupNameOf(name);
        if (known.ContainsKey(backup) || !File.Exists(PathOf(backup))) return;
        if (Recall(name) is { } bytes && HasContent(backup, bytes)) known.TryAdd(backup, (bytes, false, default));
        // Renaming works on a full disk too, where the backup would be deleted to make room. A power failure between the two writes also leaves
        // such a backup, so this is no warning.
        else log.Info($"{backup} differs from {name}, which was loaded. It was renamed to {Rename(backup)} before it is overwritten.");
    }

    private void ReplaceNow(string name, byte[] bytes)
    {
        var path = PathOf(name);
        var directory = Path.GetDirectoryName(path)!;
        if (!Directory.Exists(directory))
        {
            // Only DataFolderLock creates the data folder itself.
            if (!Directory.Exists(folder)) throw new DirectoryNotFoundException($"{name} can't be written: {folder} is unavailable.");
            PrivateFiles.CreateFolder(directory);
        }
        try
        {
            using (var stream = fileSystem.Create(path + UnfinishedSuffix))
            {
                fileSystem.Write(stream, bytes);
                fileSystem.Flush(stream);
            }
            fileSystem.Replace(path + UnfinishedSuffix, path);
        }
        catch
        {
            // On a full disk, the unfinished file would take the space that other files need.
            File.Delete(path + UnfinishedSuffix);
            throw;
        }
    }
}
