using System.Collections.Concurrent;

namespace Pawnhollow.Engine;

/// <summary>
/// The files of a data folder as they lie on the disk. Each is replaced as a whole, and what this game has not read is copied before
/// anything is written over it.
/// </summary>
internal sealed class AtomicFileStore(string folder, FileSystem fileSystem, Log log)
{
    private const string Unfinished = ".new";

    private const string Last = ".last";

    /// <summary>The end of the names of copies, kept of a file that the game has not read or could not read whole.</summary>
    private const string Unread = ".unreadable-";

    /// <summary>A program that changes a file again and again must not fill the disk. The newest copy takes the place of the last one.</summary>
    private const int MaxCopies = 50;

    /// <summary>What Linux, macOS and Windows say of a full disk.</summary>
    private static readonly int[] Full = [28, unchecked((int)0x80070070)];

    /// <summary>No save comes near it. Whatever is larger has come here by mistake and would take all memory.</summary>
    private const int LargestFile = 256 << 20;

    /// <summary>
    /// What each file held when this game last read or wrote it, and how old it was then. Null is one that it has deleted, or that was not there.
    /// </summary>
    private readonly ConcurrentDictionary<string, (byte[]? Bytes, bool IsOurs, DateTime Written)> known = new();

    public static string LastOf(string name) => name + Last;

    /// <summary>Whether it is a file of its own, and not on its way to become one.</summary>
    public static bool IsWhole(string name) => !name.EndsWith(Unfinished, StringComparison.Ordinal);

    /// <summary>Whether there is a file of this name, or the copy of one that the disk has lost.</summary>
    public bool IsThere(string name) => File.Exists(PathOf(name)) || File.Exists(PathOf(LastOf(name)));

    public bool IsOurs(string name) => known.TryGetValue(name, out var one) && one.IsOurs;

    /// <summary>What the file held when it was last read or written here. Null when that has not happened, or when there was none.</summary>
    public byte[]? Recall(string name) => known.TryGetValue(name, out var one) ? one.Bytes : null;

    public bool Knows(string name) => known.ContainsKey(name);

    /// <summary>Remembers that a file was sought, and that there was none.</summary>
    public void NoteMissing(string name) => known.TryAdd(name, (null, false, default));

    /// <summary>Null when there is no such file just now. One that can't be read holds what this game has last seen in it.</summary>
    public byte[]? Read(string name)
    {
        var path = PathOf(name);
        if (!File.Exists(path)) return null;
        try
        {
            // The log is written to while others read it.
            using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
            if (file.Length > LargestFile) throw new IOException($"{path} has {file.Length} bytes; nothing that was saved has so many.");
            var bytes = new byte[file.Length];
            file.ReadExactly(bytes);
            known[name] = (bytes, IsOurs(name), File.GetLastWriteTimeUtc(file.SafeFileHandle));
            return bytes;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException && Recall(name) is not null)
        {
            return Recall(name);
        }
    }

    public void Replace(string name, byte[] bytes)
    {
        KeepUnread(name);
        try
        {
            ReplaceNow(name, bytes);
        }
        catch (IOException exception) when (Full.Contains(exception.HResult) && File.Exists(PathOf(LastOf(name))))
        {
            // What was kept beside the file has also kept a place for its next form.
            File.Delete(PathOf(LastOf(name)));
            known.TryRemove(LastOf(name), out _);
            ReplaceNow(name, bytes);
        }
        known[name] = (bytes, true, default);
    }

    /// <summary>
    /// Forgets the files of this game that another one has replaced or brought back since, and gives what this game had written to them.
    /// </summary>
    public IEnumerable<(string Name, byte[] Bytes)> Disown()
    {
        foreach (var (name, (bytes, isOurs, _)) in known.ToArray())
        {
            if (!isOurs || (bytes is null ? !IsThere(name) : Holds(name, bytes))) continue;
            known.TryRemove(name, out _);
            if (bytes is not null) yield return (name, bytes);
        }
    }

    /// <summary>
    /// What has yet to be in a folder that was made anew or has come back older: what this game has written there, and what it has read, unless
    /// another one has gone on with that.
    /// </summary>
    public IEnumerable<(string Name, byte[]? Bytes)> FindMissing() => known.Where(one => one.Value switch
    {
        (null, var isOurs, _) => isOurs && IsThere(one.Key),
        (var bytes, true, _) => !Holds(one.Key, bytes),
        // A file that is missing is as old as can be.
        var (_, _, written) => File.GetLastWriteTimeUtc(PathOf(one.Key)) < written,
    }).Select(one => (one.Key, one.Value.Bytes));

    /// <summary>Deletes a file and all copies of it.</summary>
    public void Delete(string name)
    {
        foreach (var one in new[] { name, LastOf(name) })
        {
            known[one] = (null, true, default);
            foreach (var path in new[] { PathOf(one), PathOf(one + Unfinished) })
            {
                if (File.Exists(path)) fileSystem.Delete(path);
            }
        }
        foreach (var copy in FindCopies(name)) fileSystem.Delete(PathOf(copy));
    }

    /// <summary>The copies that were kept of a file, and of the one beside it.</summary>
    public IReadOnlyList<string> FindCopies(string name)
    {
        var place = Path.GetDirectoryName(PathOf(name))!;
        if (!Directory.Exists(place)) return [];
        string[] starts = [PathOf(name) + Unread, PathOf(LastOf(name)) + Unread];
        return [.. Directory.EnumerateFiles(place)
            .Where(copy => starts.Any(start => copy.StartsWith(start, StringComparison.Ordinal) && int.TryParse(copy.AsSpan(start.Length), out _)))
            .Select(copy => Path.GetRelativePath(folder, copy).Replace('\\', '/'))];
    }

    /// <summary>Keeps a copy of a file under another name, which it returns. Until that has worked, nothing is written over the file.</summary>
    public string Copy(string name)
    {
        known.TryRemove(name, out var before);
        if (new FileInfo(PathOf(name)).Length > LargestFile)
        {
            // No save was ever so large, so it is only put out of the way.
            var place = CopiesOf(name).FirstOrDefault(copy => !File.Exists(PathOf(copy)), CopiesOf(name).Last());
            File.Move(PathOf(name), PathOf(place), true);
            return place;
        }
        var bytes = File.ReadAllBytes(PathOf(name));
        var kept = KeepBeside(name, bytes);
        known[name] = (bytes, before.IsOurs, File.GetLastWriteTimeUtc(PathOf(name)));
        return kept;
    }

    /// <summary>Keeps something as if it were a copy of the file, once.</summary>
    public string KeepBeside(string name, byte[] bytes)
    {
        var copy = CopiesOf(name).FirstOrDefault(copy => !File.Exists(PathOf(copy)) || Holds(copy, bytes), CopiesOf(name).Last());
        if (!Holds(copy, bytes)) ReplaceNow(copy, bytes);
        return copy;
    }

    private static IEnumerable<string> CopiesOf(string name) => Enumerable.Range(1, MaxCopies).Select(number => $"{name}{Unread}{number}");

    private string PathOf(string name) => Path.Combine(folder, name);

    /// <summary>Whether the file is known to hold exactly this. One that can't be read is not.</summary>
    private bool Holds(string name, byte[] bytes)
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

    /// <summary>Another game may have written a file, or a grown-up has put back an old one. The copy beside it may hold even more.</summary>
    private void KeepUnread(string name)
    {
        if (name.EndsWith(Last, StringComparison.Ordinal) || Recall(name) is { } bytes && (Holds(name, bytes) || !File.Exists(PathOf(name)))) return;
        if (known.TryGetValue(name, out var before) && before is { Bytes: null, IsOurs: true })
        {
            // It was deleted for good, and has come back with its folder.
            Delete(name);
            return;
        }
        foreach (var one in new[] { name, LastOf(name) })
        {
            if (File.Exists(PathOf(one)) && !(Recall(one) is { } seen && Holds(one, seen)))
                log.Warn($"{one} is not as this game has read it, so it is kept as {Copy(one)} before anything is written over it.");
        }
    }

    private void ReplaceNow(string name, byte[] bytes)
    {
        var path = PathOf(name);
        var place = Path.GetDirectoryName(path)!;
        if (!Directory.Exists(place))
        {
            // The folder itself is made by its guard.
            if (!Directory.Exists(folder)) throw new DirectoryNotFoundException($"{folder} is away, so {name} can't be written.");
            PrivateFiles.CreateFolder(place);
        }
        try
        {
            using (var stream = fileSystem.Create(path + Unfinished))
            {
                fileSystem.Write(stream, bytes);
                fileSystem.Flush(stream);
            }
            fileSystem.Replace(path + Unfinished, path);
        }
        catch
        {
            // On a full disk it would be in the way of others.
            File.Delete(path + Unfinished);
            throw;
        }
    }
}
