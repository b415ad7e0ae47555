using System.Diagnostics;

namespace Pawnhollow.Engine;

/// <summary>
/// The one folder in which a game keeps what must last. A file is always replaced as a whole: whatever happens in
/// between, the last complete one is there. What can't be read is copied before anything overwrites it. Only the user who
/// plays can read what lies here. Where nothing can be written, all is kept until the game ends.
/// </summary>
public sealed class DataFolder : IDisposable
{
    private const string Unfinished = ".new";

    private const string Unreadable = ".unreadable-";

    /// <summary>Held by the game that runs. It stays when that ends: two could hold a file of this name if one deleted it.</summary>
    private const string Guard = "in-use";

    /// <summary>What Linux, macOS and Windows say of a file that another process holds.</summary>
    private static readonly int[] Held = [11, 35, unchecked((int)0x80070020)];

    /// <summary>What they say of a full disk.</summary>
    private static readonly int[] Full = [28, unchecked((int)0x80070070)];

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    private static readonly TimeSpan PatienceToRead = TimeSpan.FromSeconds(1);

    private const int TriesToDelete = 20;

    /// <summary>No save comes near it. Whatever is larger has come here by mistake and would take all memory.</summary>
    private const int LargestFile = 256 << 20;

    private readonly Log log;
    private readonly Disk disk;
    private readonly object gate = new();
    private readonly Dictionary<string, byte[]> waiting = [];
    private readonly HashSet<string> uncopied = [];
    private readonly HashSet<string> unreachable = [];

    /// <summary>What was written and stays off the disk.</summary>
    private readonly Dictionary<string, byte[]> unkept = [];
    private readonly Thread writer;

    /// <summary>None where nothing can be written.</summary>
    private FileStream? guard;
    private (string Name, byte[] Bytes)? writing;
    private volatile bool isFailing;
    private long closedAt;
    private bool closed;

    public DataFolder(string path, Log log, Disk? disk = null)
    {
        Path = System.IO.Path.TrimEndingDirectorySeparator(System.IO.Path.GetFullPath(path));
        this.log = log;
        this.disk = disk ?? new Disk();
        try
        {
            OwnerFiles.CreateFolder(Path);
            guard = TakeGuard();
        }
        catch (Exception exception) when (exception is not DataFolderInUseException && exception is IOException or UnauthorizedAccessException)
        {
            log.Fail(exception, $"{Path} can't be written to, so nothing of this visit is remembered");
        }
        writer = new Thread(WriteInBackground) { IsBackground = true, Name = "Saves" };
        writer.Start();
    }

    public string Path { get; }

    /// <summary>Whether what is written is there at the next start. It is not on a full disk, or where this user may not write.</summary>
    public bool Remembers => guard is not null && !isFailing && unreachable.Count == 0;

    /// <summary>The names of those that have yet to reach the disk.</summary>
    private IEnumerable<string> Unwritten => writing is { } now ? waiting.Keys.Append(now.Name) : waiting.Keys;

    /// <summary>The full path of a file here. Names may hold folders, with any slash between them, but lead nowhere else.</summary>
    public string PathOf(string name)
    {
        var path = System.IO.Path.GetFullPath(System.IO.Path.Combine(Path, name.Replace('\\', '/')));
        return path == Path || path.StartsWith(Path + System.IO.Path.DirectorySeparatorChar, StringComparison.Ordinal)
            ? path
            : throw new ArgumentException($"\"{name}\" leads out of the data folder {Path}.", nameof(name));
    }

    /// <summary>The newest bytes of a file, also those still on their way to the disk. Null when there is none.</summary>
    public byte[]? Read(string name)
    {
        name = Plain(name);
        lock (gate)
        {
            if (waiting.TryGetValue(name, out var newest) || unkept.TryGetValue(name, out newest)) return newest;
            if (writing?.Name == name) return writing.Value.Bytes;
            if (unreachable.Contains(name)) return null;
            var path = PathOf(name);
            if (!File.Exists(path)) return null;
            // The log is written to while others read it.
            using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
            if (file.Length > LargestFile) throw new IOException($"{path} has {file.Length} bytes; nothing that was saved has so many.");
            var bytes = new byte[file.Length];
            file.ReadExactly(bytes);
            return bytes;
        }
    }

    /// <summary>Whether there is such a file, even if nobody can read it.</summary>
    public bool Has(string name)
    {
        name = Plain(name);
        lock (gate) return Unwritten.Contains(name) || unkept.ContainsKey(name) || File.Exists(PathOf(name));
    }

    /// <summary>
    /// The names of all files in a folder here and below it, also of those still on their way to the disk, without those that this class
    /// needs for itself.
    /// </summary>
    public IEnumerable<string> Names(string folder = "")
    {
        var top = System.IO.Path.TrimEndingDirectorySeparator(PathOf(folder));
        string[] unwritten;
        lock (gate) unwritten = [.. Unwritten, .. unkept.Keys];
        var written = !Directory.Exists(top) ? [] :
            Directory.EnumerateFiles(top, "*", new EnumerationOptions { RecurseSubdirectories = true, AttributesToSkip = 0 })
                .Select(Plain)
                .Where(name => name != Guard && !name.EndsWith(Unfinished, StringComparison.Ordinal));
        return written.Union(unwritten.Where(name => PathOf(name).StartsWith(top + System.IO.Path.DirectorySeparatorChar, StringComparison.Ordinal)));
    }

    /// <summary>
    /// Writes now and returns when it is safe. Fails loudly; the file before is still there then. Where this visit is not remembered
    /// anyway, that is no failure.
    /// </summary>
    public void Write(string name, ReadOnlySpan<byte> bytes)
    {
        name = Plain(name);
        lock (gate)
        {
            while (writing?.Name == name) Monitor.Wait(gate);
            if (!StaysHere(name)) Replace(name, bytes);
            else unkept[name] = bytes.ToArray();
            waiting.Remove(name);
        }
    }

    /// <summary>Writes away from the frame, within a moment. Of several in a row the last one counts; a full disk is tried again.</summary>
    public void WriteSoon(string name, byte[] bytes)
    {
        name = Plain(name);
        lock (gate)
        {
            if (closed) log.Error($"{name} was to be written when the game had ended, and is still as it was before.");
            else if (StaysHere(name)) unkept[name] = bytes;
            else waiting[name] = bytes;
            Monitor.PulseAll(gate);
        }
    }

    /// <summary>Whether all that was written to a file has got where it lasts, as far as anything does here.</summary>
    public bool IsSafe(string name)
    {
        name = Plain(name);
        lock (gate) return !waiting.ContainsKey(name) && writing?.Name != name;
    }

    /// <summary>
    /// Like <see cref="Read"/>, for whoever can go on without the file. When it is there but can't be read, not even a moment later, that is
    /// a line in the log, and <see cref="LeaveUnreadable"/> holds for it.
    /// </summary>
    public byte[]? ReadOrLeave(string name)
    {
        var start = Stopwatch.GetTimestamp();
        while (true)
        {
            try
            {
                return Read(name);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                // Another program, mostly one that looks for viruses, may hold it for a moment.
                if (Stopwatch.GetElapsedTime(start) < PatienceToRead)
                {
                    Thread.Sleep(50);
                    continue;
                }
                lock (gate) unreachable.Add(Plain(name));
                log.Fail(exception, $"{name} can't be read, so this visit goes on without it and changes nothing in it");
                return null;
            }
        }
    }

    /// <summary>
    /// If a file is there but can't be read, nothing is written over it. It counts as missing, and what is written under its name lasts
    /// until the game ends.
    /// </summary>
    public void LeaveUnreadable(string name)
    {
        try
        {
            _ = Read(name);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            lock (gate) unreachable.Add(Plain(name));
        }
    }

    /// <summary>Where a file is kept as it was when it was last known to be whole.</summary>
    public static string LastOf(string name) => name + ".last";

    /// <summary>Deletes a file and all copies of it, so that nothing of what it held stays on the disk.</summary>
    public void Delete(string name)
    {
        name = Plain(name);
        lock (gate) uncopied.Remove(name);
        foreach (var one in new[] { name, LastOf(name), name + Unfinished }) DeleteOne(one);
        DeleteCopies(name);
    }

    /// <summary>Deletes those copies that were kept because the file was damaged.</summary>
    public void DeleteCopies(string name)
    {
        var path = PathOf(name);
        var folder = System.IO.Path.GetDirectoryName(path)!;
        if (!Directory.Exists(folder)) return;
        var copies = Directory.EnumerateFiles(folder).Where(copy => copy.StartsWith(path + Unreadable, StringComparison.Ordinal)
            && int.TryParse(copy.AsSpan(path.Length + Unreadable.Length), out _));
        foreach (var copy in copies.ToArray()) DeleteNow(copy);
    }

    /// <summary>
    /// Keeps a copy of a damaged file under another name, which it returns. As long as the disk is too full for that, nothing is
    /// written over the file.
    /// </summary>
    public string KeepCopy(string name)
    {
        name = Plain(name);
        lock (gate)
        {
            try
            {
                return Copy(name);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                uncopied.Add(name);
                log.Fail(exception, $"{name} is damaged and can't be copied, so nothing is written over it until that works");
                return name;
            }
        }
    }

    /// <summary>Waits until everything has reached the disk. False when it did not in time.</summary>
    public bool Flush()
    {
        var start = Stopwatch.GetTimestamp();
        lock (gate)
        {
            while (waiting.Count > 0 || writing is not null)
            {
                var left = Patience - Stopwatch.GetElapsedTime(start);
                if (left <= TimeSpan.Zero) return false;
                Monitor.Wait(gate, left);
            }
        }
        return true;
    }

    public void Dispose()
    {
        lock (gate)
        {
            if (closed) return;
            closed = true;
            closedAt = Stopwatch.GetTimestamp();
            Monitor.PulseAll(gate);
        }
        // The thread ends when everything is written, or when that was tried for long enough.
        var isDone = writer.Join(Patience);
        if (!isDone || waiting.Count > 0)
            log.Error($"Not everything could be written to {Path}: {string.Join(", ", Unwritten)} is still as it was before.");
        // While this one may still write, no other game may begin.
        if (isDone) guard?.Dispose();
    }

    /// <summary>One name for each file, however its folders are written.</summary>
    private string Plain(string name) => System.IO.Path.GetRelativePath(Path, PathOf(name)).Replace('\\', '/');

    private FileStream TakeGuard()
    {
        try
        {
            return OwnerFiles.Open(PathOf(Guard), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, 1);
        }
        catch (IOException exception) when (Held.Contains(exception.HResult))
        {
            throw new DataFolderInUseException(Path, exception);
        }
    }

    /// <summary>
    /// Whether it can't be written. Who tidies up may have deleted the guard, and another game may have begun since: then this one has
    /// lost the folder, before the two take turns in overwriting each other.
    /// </summary>
    private bool StaysHere(string name)
    {
        if (guard is not null && File.GetLastWriteTimeUtc(PathOf(Guard)) != File.GetLastWriteTimeUtc(guard.SafeFileHandle))
        {
            guard.Dispose();
            guard = null;
            try
            {
                guard = TakeGuard();
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                log.Fail(exception, $"The file {Guard} was deleted, so nothing more of this visit is remembered");
            }
        }
        return guard is null || unreachable.Contains(name);
    }

    private void WriteInBackground()
    {
        while (true)
        {
            string[] names;
            lock (gate)
            {
                while (waiting.Count == 0)
                {
                    if (closed) return;
                    Monitor.Wait(gate);
                }
                names = [.. waiting.Keys];
            }
            // One file that can't be written does not keep the others from the disk.
            var failures = names.Count(name => !TryWrite(name, !isFailing));
            isFailing = failures > 0;
            if (!isFailing) continue;
            lock (gate)
            {
                // Who looks for viruses holds a file for a second, also when the game has just ended.
                if (closed && Stopwatch.GetElapsedTime(closedAt) >= disk.LastTries) return;
                Monitor.Wait(gate, TimeSpan.FromSeconds(closed ? 0.1 : 1));
            }
        }
    }

    private bool TryWrite(string name, bool tellFailure)
    {
        byte[]? bytes;
        lock (gate)
        {
            if (!waiting.Remove(name, out bytes)) return true;
            if (StaysHere(name))
            {
                unkept[name] = bytes;
                Monitor.PulseAll(gate);
                return true;
            }
            writing = (name, bytes);
        }
        try
        {
            Replace(name, bytes);
            Written(name, null);
            return true;
        }
        catch (Exception exception)
        {
            Written(name, bytes);
            if (tellFailure) log.Fail(exception, $"Writing {name} to {Path}, which is tried again");
            return false;
        }
    }

    private void Written(string name, byte[]? again)
    {
        lock (gate)
        {
            writing = null;
            if (again is not null) waiting.TryAdd(name, again);
            Monitor.PulseAll(gate);
        }
    }

    private void Replace(string name, ReadOnlySpan<byte> bytes)
    {
        lock (gate)
        {
            // Somebody may have made room by deleting it.
            if (uncopied.Contains(name) && File.Exists(PathOf(name))) Copy(name);
            uncopied.Remove(name);
        }
        try
        {
            ReplaceNow(name, bytes);
        }
        catch (IOException exception) when (Full.Contains(exception.HResult) && File.Exists(PathOf(LastOf(name))))
        {
            // What was kept beside the file has also kept a place for its next form.
            File.Delete(PathOf(LastOf(name)));
            ReplaceNow(name, bytes);
        }
    }

    private void DeleteOne(string name)
    {
        lock (gate)
        {
            while (writing?.Name == name) Monitor.Wait(gate);
            waiting.Remove(name);
            unkept.Remove(name);
            if (File.Exists(PathOf(name))) DeleteNow(PathOf(name));
        }
    }

    /// <summary>Another program, mostly one that looks for viruses, may hold it for a moment.</summary>
    private void DeleteNow(string path)
    {
        for (var tries = TriesToDelete; ; tries--)
        {
            try
            {
                disk.Delete(path);
                return;
            }
            catch (Exception exception) when (tries > 1 && exception is IOException or UnauthorizedAccessException)
            {
                Thread.Sleep(50);
            }
        }
    }

    private string Copy(string name)
    {
        var bytes = File.ReadAllBytes(PathOf(name));
        for (var number = 1; ; number++)
        {
            var copy = $"{name}{Unreadable}{number}";
            if (!File.Exists(PathOf(copy))) ReplaceNow(copy, bytes);
            else if (!File.ReadAllBytes(PathOf(copy)).AsSpan().SequenceEqual(bytes)) continue;
            return copy;
        }
    }

    private void ReplaceNow(string name, ReadOnlySpan<byte> bytes)
    {
        var path = PathOf(name);
        OwnerFiles.CreateFolder(System.IO.Path.GetDirectoryName(path)!);
        try
        {
            using (var stream = disk.Create(path + Unfinished))
            {
                disk.Write(stream, bytes);
                disk.Flush(stream);
            }
            disk.Replace(path + Unfinished, path);
        }
        catch
        {
            // On a full disk it would be in the way of others.
            File.Delete(path + Unfinished);
            throw;
        }
    }
}
