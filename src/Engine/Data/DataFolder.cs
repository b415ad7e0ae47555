using System.Diagnostics;

namespace Pawnhollow.Engine;

/// <summary>
/// The one folder in which a game keeps what must last. A file is always replaced as a whole: whatever happens in between, the last
/// complete one is there. Only the user who plays can read what lies here.
/// </summary>
/// <remarks>
/// A file that can't be reached is not a file that isn't there: as long as the folder is away, reading fails, and writing waits until it is
/// back. What was not read is copied before anything is written over it. Where the folder does not come at all, everything is kept until the
/// game ends, and what is found in it later stays as it is. The same holds when the game has made a new folder at its start, and then the home
/// of the user arrives over the network and takes its place.
/// </remarks>
public sealed class DataFolder : IDisposable
{
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(10);

    /// <summary>So long the whole game waits at most for files that another program holds, or that are away for a moment.</summary>
    private static readonly TimeSpan ReadTimeout = TimeSpan.FromSeconds(1);

    /// <summary>So long a game that begins waits for a folder that is away.</summary>
    private static readonly TimeSpan BeginTimeout = TimeSpan.FromSeconds(5);

    private static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(50);

    private readonly Log log;
    private readonly FileSystem fileSystem;
    private readonly DataFolderLock guard;
    private readonly AtomicFileStore store;
    private readonly object gate = new();

    /// <summary>What has yet to reach the disk. Null is a file that is to be deleted.</summary>
    private readonly Dictionary<string, byte[]?> waiting = [];

    /// <summary>Files that stay as they are until the game ends, with what was written under their names meanwhile.</summary>
    private readonly Dictionary<string, byte[]?> apart = [];

    /// <summary>Whether nothing lay in the folder when the game began: it was the first start, or the home had yet to come.</summary>
    private readonly bool beganFromNothing;

    /// <summary>Whether the folder could not be had at the start. What the game holds since then does not come from there.</summary>
    private bool beganWithout;
    private readonly Thread writer;
    private (string Name, byte[]? Bytes)? writing;
    private TimeSpan waited;

    /// <summary>How often the folder was made anew or replaced by another one while the game ran.</summary>
    private int changes;
    private volatile bool isFailing;
    private bool isLossTold;
    private long closedAt;
    private bool closed;

    public DataFolder(string path, Log log, FileSystem? fileSystem = null)
    {
        Path = System.IO.Path.TrimEndingDirectorySeparator(System.IO.Path.GetFullPath(path));
        this.log = log;
        this.fileSystem = fileSystem ?? new FileSystem();
        guard = new DataFolderLock(Path, this.fileSystem.Clock);
        store = new AtomicFileStore(Path, this.fileSystem, log);
        // A home on the network may come a little later than the game.
        var start = Stopwatch.GetTimestamp();
        for (var isAway = true; !guard.Take(true, out _) && isAway && Stopwatch.GetElapsedTime(start) < BeginTimeout; Thread.Sleep(Moment))
        {
            // Where it has come since that try, the next one takes it.
            isAway = guard.IsAway && MountDetector.MayCome(Path, this.fileSystem.Home);
        }
        if (guard.IsLost) throw new DataFolderInUseException(Path, guard.Failure!);
        if (guard.Failure is { } failure)
        {
            beganWithout = true;
            log.Error(failure, $"{Path} can't be written to, so nothing of this visit is remembered");
        }
        beganFromNothing = guard.HasNothing;
        writer = new Thread(WriteInBackground) { IsBackground = true, Name = "Saves" };
        writer.Start();
    }

    public string Path { get; }

    /// <summary>Whether what is written is there at the next start. It is not on a full disk, or where this user may not write.</summary>
    public bool IsPersistent => guard.Failure is null && !isFailing && apart.Count == 0;

    /// <summary>Whether the folder is there just now. Code that writes into it by itself asks first, so that it makes no other in its place.</summary>
    public bool IsThere => guard.IsThere;

    /// <summary>The names of those that have yet to reach the disk.</summary>
    private IEnumerable<string> Unwritten
    {
        get
        {
            var names = waiting.Where(one => one.Value is not null).Select(one => one.Key);
            return writing is { Bytes: not null } now ? names.Append(now.Name) : names;
        }
    }

    /// <summary>The full path of a file here. Names may hold folders, with any slash between them, but lead nowhere else.</summary>
    public string PathOf(string name)
    {
        var path = System.IO.Path.GetFullPath(System.IO.Path.Combine(Path, name.Replace('\\', '/')));
        return path == Path || path.StartsWith(Path + System.IO.Path.DirectorySeparatorChar, StringComparison.Ordinal)
            ? path
            : throw new ArgumentException($"\"{name}\" leads out of the data folder {Path}.", nameof(name));
    }

    /// <summary>
    /// The newest bytes of a file, also those still on their way to the disk. Null when there is none. Fails when it can't be read, or when
    /// the whole folder is away.
    /// </summary>
    public byte[]? Read(string name)
    {
        name = Plain(name);
        lock (gate)
        {
            if (waiting.TryGetValue(name, out var newest) || apart.TryGetValue(name, out newest)) return newest;
            if (writing?.Name == name) return writing.Value.Bytes;
            // Between two looks the folder may have come back.
            var wasAway = guard.IsAway;
            if (store.Read(name) is { } found) return found;
            if (!wasAway && !guard.IsAway)
            {
                store.NoteMissing(name);
                return null;
            }
            return beganWithout || store.Knows(name)
                ? store.Recall(name)
                : throw new IOException($"{PathOf(name)} can't be reached: its folder is away.");
        }
    }

    /// <summary>Whether reading a file would not fail just now.</summary>
    public bool CanRead(string name)
    {
        try
        {
            _ = Read(name);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>Whether there is such a file, even if nobody can read it.</summary>
    public bool Has(string name)
    {
        name = Plain(name);
        lock (gate)
        {
            if (waiting.TryGetValue(name, out var newest)) return newest is not null;
            if (writing?.Name == name) return writing.Value.Bytes is not null;
            return apart.GetValueOrDefault(name) is not null || File.Exists(PathOf(name));
        }
    }

    /// <summary>
    /// The names of all files in a folder here and below it, also of those still on their way to the disk, without those that this class
    /// needs for itself.
    /// </summary>
    public IEnumerable<string> Names(string folder = "")
    {
        var top = System.IO.Path.TrimEndingDirectorySeparator(PathOf(folder));
        string[] unwritten, deleted;
        lock (gate)
        {
            unwritten = [.. Unwritten, .. apart.Where(one => one.Value is not null).Select(one => one.Key)];
            deleted = [.. waiting.Where(one => one.Value is null).Select(one => one.Key)];
        }
        var written = !Directory.Exists(top) ? [] :
            Directory.EnumerateFiles(top, "*", new EnumerationOptions { RecurseSubdirectories = true, AttributesToSkip = 0 })
                .Select(Plain)
                .Where(name => name != DataFolderLock.FileName && AtomicFileStore.IsWhole(name));
        return written.Except(deleted)
            .Union(unwritten.Where(name => PathOf(name).StartsWith(top + System.IO.Path.DirectorySeparatorChar, StringComparison.Ordinal)));
    }

    /// <summary>
    /// Writes now and returns when it is safe. Fails loudly; the file before is still there then. Where the folder is away or this visit is not
    /// remembered anyway, that is no failure.
    /// </summary>
    public void Write(string name, ReadOnlySpan<byte> bytes)
    {
        name = Plain(name);
        var isReached = Reach();
        lock (gate)
        {
            while (writing?.Name == name) Monitor.Wait(gate);
            if (StaysApart(name)) apart[name] = bytes.ToArray();
            else if (isReached) store.Replace(name, bytes.ToArray());
            else
            {
                waiting[name] = bytes.ToArray();
                Monitor.PulseAll(gate);
                return;
            }
            waiting.Remove(name);
            isFailing &= waiting.Count > 0;
        }
    }

    /// <summary>
    /// Writes away from the frame, within a moment. Of several in a row the last one counts. What can't be written, such as on a full disk or
    /// while the folder is away, is tried again.
    /// </summary>
    public void WriteSoon(string name, byte[] bytes)
    {
        name = Plain(name);
        lock (gate)
        {
            if (closed) log.Error($"{name} was to be written when the game had ended, and is still as it was before.");
            else waiting[name] = bytes;
            Monitor.PulseAll(gate);
        }
    }

    /// <summary>Whether all that was written to a file has got where it lasts, as far as anything does here.</summary>
    public bool IsFlushed(string name)
    {
        name = Plain(name);
        lock (gate) return guard.Failure is not null || (!waiting.ContainsKey(name) && writing?.Name != name);
    }

    /// <summary>
    /// Like <see cref="Read"/>, for callers that can go on without the file. When it is there but can't be read, not even a moment later, that is
    /// a line in the log, and <see cref="ProtectFile"/> holds for it.
    /// </summary>
    public byte[]? ReadOrProtect(string name)
    {
        while (true)
        {
            try
            {
                return Read(name);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                // Another program, mostly one that looks for viruses, may hold it for a moment.
                if (waited < ReadTimeout)
                {
                    Thread.Sleep(Moment);
                    waited += Moment;
                    continue;
                }
                ProtectFile(name);
                log.Error(exception, $"{name} can't be read, so this visit goes on without it and changes nothing in it");
                return null;
            }
        }
    }

    /// <summary>
    /// Says that the caller goes on without having read a file. If there is one, it stays as it is, and what is written under its name lasts
    /// until the game ends.
    /// </summary>
    public void ProtectFile(string name)
    {
        lock (gate) apart.TryAdd(Plain(name), null);
    }

    /// <summary>Where a file is kept as it was when it was last known to be whole.</summary>
    public static string BackupNameOf(string name) => AtomicFileStore.LastOf(name);

    /// <summary>
    /// Deletes a file and all copies of it, so that nothing of what it held stays on the disk. What can't be deleted at once, since another
    /// program holds it or the folder is away, goes as soon as that works.
    /// </summary>
    public void Delete(string name)
    {
        name = Plain(name);
        lock (gate)
        {
            foreach (var one in new[] { name, BackupNameOf(name) })
            {
                while (writing?.Name == one) Monitor.Wait(gate);
                waiting.Remove(one);
                // It may be a file that is there already.
                if (beganWithout && !store.IsOurs(one)) apart[one] = null;
                else apart.Remove(one);
            }
            if (apart.ContainsKey(name)) return;
            try
            {
                store.Delete(name);
                if (IsDone(name, null)) return;
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                log.Info($"{name} can't be deleted yet: {exception.Message}");
            }
            if (closed) return;
            waiting[name] = null;
            Monitor.PulseAll(gate);
        }
    }

    /// <summary>Deletes those copies that were kept because the file was damaged or not read.</summary>
    public void DeleteCopies(string name)
    {
        foreach (var copy in store.FindCopies(Plain(name))) Delete(copy);
    }

    /// <summary>
    /// Keeps a copy of a damaged file under another name, which it returns. As long as the disk is too full for that, nothing is
    /// written over the file.
    /// </summary>
    public string BackUpDamaged(string name)
    {
        name = Plain(name);
        lock (gate)
        {
            try
            {
                return store.Copy(name);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                log.Error(exception, $"{name} is damaged and can't be copied, so nothing is written over it until that works");
                return name;
            }
        }
    }

    /// <summary>Keeps what could not be read whole beside the file that was made from it, like a copy. It goes with that file.</summary>
    public void KeepBeside(string name, byte[] bytes)
    {
        lock (gate) store.KeepBeside(Plain(name), bytes);
    }

    /// <summary>Waits until everything has reached the disk, as far as anything does here. False when it did not in time.</summary>
    public bool Flush()
    {
        var start = Stopwatch.GetTimestamp();
        lock (gate)
        {
            while ((waiting.Count > 0 && guard.Failure is null) || writing is not null)
            {
                var left = Timeout - Stopwatch.GetElapsedTime(start);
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
        var isDone = writer.Join(Timeout);
        if (!isDone || (waiting.Count > 0 && !beganWithout))
            log.Error($"Not everything could be written to {Path}: {string.Join(", ", Unwritten)} is still as it was before.");
        // While this one may still write, no other game may begin.
        if (isDone) guard.Dispose();
    }

    /// <summary>One name for each file, however its folders are written.</summary>
    private string Plain(string name) => System.IO.Path.GetRelativePath(Path, PathOf(name)).Replace('\\', '/');

    /// <summary>Whether this game may write now. Into a folder that was made anew, or is not the one before, goes all that is missing there.</summary>
    private bool Reach(bool atOnce = false)
    {
        if (guard.Holds()) return true;
        // A new folder is not read before it is known what is missing there.
        lock (gate)
        {
            var isReached = guard.Take(atOnce, out var isNew);
            if (isNew)
            {
                changes++;
                if (beganFromNothing && !guard.HadMark)
                {
                    // It may be the home that had yet to come, and what lies there counts. What it does not have is written as always.
                    beganWithout = true;
                    foreach (var (name, bytes) in store.Disown()) waiting.TryAdd(name, bytes);
                }
                foreach (var (name, bytes) in store.FindMissing().Where(one => one.Name != writing?.Name)) waiting.TryAdd(name, bytes);
                foreach (var (name, bytes) in apart)
                {
                    if (bytes is not null) waiting.TryAdd(name, bytes);
                }
            }
            if (guard.IsLost && !isLossTold)
            {
                isLossTold = true;
                log.Error(guard.Failure!, $"Another game has taken {Path}, so nothing more of this visit is remembered");
            }
            Monitor.PulseAll(gate);
            return isReached;
        }
    }

    /// <summary>Whether a file stays as it is. Nothing that was there before is in the way of a new one.</summary>
    private bool StaysApart(string name)
    {
        if (guard.IsLost) return true;
        if (!apart.ContainsKey(name) && (!beganWithout || store.IsOurs(name))) return false;
        if (store.IsThere(name)) return true;
        apart.Remove(name);
        return false;
    }

    /// <summary>
    /// Whether a file is now as it should be. The folder may have gone meanwhile, and what was deleted while it was away is there again with it.
    /// </summary>
    private bool IsDone(string name, byte[]? bytes) => !guard.IsAway && (bytes is not null || !store.IsThere(name));

    private void WriteInBackground()
    {
        while (true)
        {
            lock (gate)
            {
                while (waiting.Count == 0)
                {
                    if (closed) return;
                    Monitor.Wait(gate);
                }
            }
            // Also at the end the folder may come back, before another one is made.
            var isReached = Reach(atOnce: closed && Stopwatch.GetElapsedTime(closedAt) >= fileSystem.LastTries / 2) || guard.IsLost;
            string[] names;
            lock (gate) names = [.. waiting.Keys];
            // One file that can't be written does not keep the others from the disk.
            var failures = isReached ? names.Count(name => !TryWrite(name, !isFailing)) : names.Length;
            lock (gate)
            {
                isFailing = failures > 0 && waiting.Count > 0;
                if (!isFailing) continue;
                // A program that looks for viruses holds a file for a second, also when the game has just ended.
                if (closed && ((beganWithout && guard.Failure is not null) || Stopwatch.GetElapsedTime(closedAt) >= fileSystem.LastTries)) return;
                var comesBack = !isReached && guard.Failure is null;
                Monitor.Wait(gate, TimeSpan.FromSeconds(closed || comesBack ? 0.1 : 1));
            }
        }
    }

    private bool TryWrite(string name, bool tellFailure)
    {
        byte[]? bytes;
        int change;
        lock (gate)
        {
            if (!waiting.Remove(name, out bytes)) return true;
            if (bytes is not null && StaysApart(name))
            {
                apart[name] = bytes;
                Monitor.PulseAll(gate);
                return true;
            }
            (writing, change) = ((name, bytes), changes);
        }
        try
        {
            if (bytes is null) store.Delete(name);
            else store.Replace(name, bytes);
        }
        catch (Exception exception)
        {
            if (tellFailure) log.Error(exception, $"Writing {name} to {Path}, which is tried again");
            change = -1;
        }
        lock (gate)
        {
            writing = null;
            var isDone = change == changes && IsDone(name, bytes);
            if (!isDone) waiting.TryAdd(name, bytes);
            isFailing &= waiting.Count > 0;
            Monitor.PulseAll(gate);
            return isDone;
        }
    }
}
