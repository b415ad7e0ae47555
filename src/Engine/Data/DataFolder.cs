using System.Diagnostics;

namespace Pawnhollow.Engine;

/// <summary>
/// The folder for all data that must outlast the game. Replaces each file atomically, so the last complete version survives a crash. Only
/// the current user can read the files.
/// </summary>
/// <remarks>
/// What happens if the folder is in trouble, with the tests in `DataFolderTests`:
/// <list type="bullet">
/// <item>Not mounted yet when the game starts: waits a few seconds, unless it can't appear any more (`Home_mounted_during_start_is_used`,
/// `DataFolder_does_not_wait_for_path_that_cannot_exist`).</item>
/// <item>Appears later than that: files that it lacks are added, existing ones stay unchanged
/// (`Folder_that_appears_late_keeps_its_files_and_gets_new_ones`).</item>
/// <item>Created at the first start, and then the home directory is mounted over it: the same
/// (`DataFolder_keeps_files_of_home_mounted_after_start`).</item>
/// <item>Disappears while the game runs: its files don't count as deleted, and writes are queued
/// (`Disconnected_folder_is_not_treated_as_empty`).</item>
/// <item>Comes back empty or with older files: the newer ones are written again (`Deleted_or_emptied_folder_is_restored_from_memory`,
/// `Folder_restored_from_older_backup_gets_newer_data`).</item>
/// <item>Locked by two computers on a network: the first game stops writing
/// (`DataFolder_stops_writing_if_lock_file_has_other_owner`).</item>
/// <item>A file was changed by another program: it is copied before it is overwritten
/// (`DataFolder_backs_up_unread_file_before_overwriting`).</item>
/// <item>Not writable: data stays in memory, and <see cref="IsPersistent"/> is false
/// (`DataFolder_keeps_data_in_memory_if_path_is_not_writable`).</item>
/// <item>On a full disk: backups make room for new saves, and saving continues as soon as there is space
/// (`Backup_is_deleted_on_full_disk_to_make_room_for_file`, `DataFolder_saves_again_after_start_on_full_disk`).</item>
/// <item>A file or its backup is damaged: the intact one replaces the other (`Damaged_file_or_backup_is_repaired_at_next_start`).</item>
/// </list>
/// </remarks>
public sealed class DataFolder : IDisposable
{
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(10);

    /// <summary>Total time per session that reads may block the game, for files that are locked or briefly unavailable.</summary>
    private static readonly TimeSpan ReadTimeout = TimeSpan.FromSeconds(1);

    /// <summary>How long the constructor waits for a folder that is not mounted yet.</summary>
    private static readonly TimeSpan StartTimeout = TimeSpan.FromSeconds(5);

    private static readonly TimeSpan RetryDelay = TimeSpan.FromMilliseconds(50);

    /// <summary>How long <see cref="TryFlush"/> waits after a failed write.</summary>
    private static readonly TimeSpan FlushRetryTimeout = TimeSpan.FromSeconds(2);

    private readonly Log log;
    private readonly FileSystem fileSystem;
    private readonly DataFolderLock folderLock;
    private readonly AtomicFileStore store;
    private readonly object gate = new();

    /// <summary>Writes that have not reached the disk yet. A null value deletes the file.</summary>
    private readonly Dictionary<string, byte[]?> pendingWrites = [];

    /// <summary>
    /// Protected files: their version on disk stays unchanged in this session. The value is what the game has written since, kept in
    /// memory.
    /// </summary>
    private readonly Dictionary<string, byte[]?> protectedFiles = [];

    /// <summary>True if the folder was empty at the start: either the first start, or the home directory was not mounted yet.</summary>
    private readonly bool wasEmptyAtStart;

    /// <summary>
    /// True if the data of this session does not come from this folder, because it was not available at the start. Existing files are then
    /// not overwritten.
    /// </summary>
    private bool wasUnavailableAtStart;
    private readonly Thread writer;
    private (string Name, byte[]? Bytes)? currentWrite;
    private TimeSpan totalReadDelay;

    /// <summary>
    /// Number of times that the folder was recreated or replaced while the game ran. A write during such a change is repeated.
    /// </summary>
    private int folderChanges;
    private volatile bool isFailing;

    /// <summary>Time at which the last attempt began that has failed although the folder was available.</summary>
    private long lastFailedAttempt;

    /// <summary>Whether the failing writes include more than backups, so that the next start would lack data.</summary>
    private volatile bool isLosingData;
    private bool isLossLogged;
    private long closedAt;
    private bool closed;

    public DataFolder(string path, Log log, FileSystem? fileSystem = null)
    {
        Path = System.IO.Path.TrimEndingDirectorySeparator(System.IO.Path.GetFullPath(path));
        this.log = log;
        this.fileSystem = fileSystem ?? new FileSystem();
        folderLock = new DataFolderLock(Path, this.fileSystem);
        store = new AtomicFileStore(Path, this.fileSystem, log);
        // A network home directory may be mounted a little after the game starts.
        var start = Stopwatch.GetTimestamp();
        for (var isAway = true;
            !folderLock.Take(true, out _) && isAway && Stopwatch.GetElapsedTime(start) < StartTimeout;
            Thread.Sleep(RetryDelay))
        {
            // If the folder has appeared since the failed attempt, the loop ends after one more attempt, which can lock it.
            isAway = folderLock.IsUnavailable && MountDetector.MayBeMounted(Path, this.fileSystem.Home);
        }
        if (folderLock.IsLost) throw new DataFolderInUseException(Path, folderLock.Failure!);
        if (folderLock.Failure is { } failure)
        {
            wasUnavailableAtStart = true;
            log.Error(failure, $"Data folder {Path} is not writable. Progress of this session will not be saved");
        }
        wasEmptyAtStart = folderLock.IsEmpty;
        writer = new Thread(WriteInBackground) { IsBackground = true, Name = "Saves" };
        writer.Start();
    }

    public string Path { get; }

    /// <summary>
    /// Whether all written data will be there at the next start. False, for example, on a full disk, without write permission or while a
    /// file is protected.
    /// </summary>
    public bool IsPersistent => folderLock.Failure is null && !(isFailing && isLosingData) && protectedFiles.Count == 0;

    /// <summary>
    /// Whether the folder exists at the moment. Code that writes into it directly must check this first, or it would create another folder
    /// in its place.
    /// </summary>
    public bool Exists => folderLock.Exists;

    /// <summary>Files with a pending write. Pending deletions are not included.</summary>
    private IEnumerable<string> PendingNames
    {
        get
        {
            var names = pendingWrites.Where(one => one.Value is not null).Select(one => one.Key);
            return currentWrite is { Bytes: not null } now ? names.Append(now.Name) : names;
        }
    }

    /// <summary>
    /// Returns the full path of a file. The name may contain subfolders, with either kind of slash. Throws if it leads out of the data
    /// folder.
    /// </summary>
    public string PathOf(string name)
    {
        var path = System.IO.Path.GetFullPath(System.IO.Path.Combine(Path, name.Replace('\\', '/')));
        return path == Path || path.StartsWith(Path + System.IO.Path.DirectorySeparatorChar, StringComparison.Ordinal)
            ? path
            : throw new ArgumentException($"\"{name}\" is outside the data folder {Path}.", nameof(name));
    }

    /// <summary>
    /// Returns the newest content of a file, including pending writes, or null if there is none. If the file or the folder is unavailable,
    /// returns what the game last read or wrote; if it knows nothing of the file, throws, or returns null if the folder was unavailable at
    /// the start.
    /// </summary>
    public byte[]? Read(string name)
    {
        name = NormalizeName(name);
        lock (gate)
        {
            if (pendingWrites.TryGetValue(name, out var newest) || protectedFiles.TryGetValue(name, out newest)) return newest;
            if (currentWrite?.Name == name) return currentWrite.Value.Bytes;
            // Check before and after reading, because the folder may return in between. A file is only missing if the folder was available.
            var wasAway = folderLock.IsUnavailable;
            if (store.Read(name) is { } found) return found;
            if (!wasAway && !folderLock.IsUnavailable)
            {
                store.NoteMissing(name);
                return null;
            }
            return wasUnavailableAtStart || store.Knows(name)
                ? store.Recall(name)
                : throw new IOException($"{PathOf(name)} can't be read: its folder is unavailable.");
        }
    }

    /// <summary>Whether <see cref="Read"/> would succeed now.</summary>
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

    /// <summary>Whether the file exists, even if it can't be read.</summary>
    public bool Has(string name)
    {
        name = NormalizeName(name);
        lock (gate)
        {
            if (pendingWrites.TryGetValue(name, out var newest)) return newest is not null;
            if (currentWrite?.Name == name) return currentWrite.Value.Bytes is not null;
            return protectedFiles.GetValueOrDefault(name) is not null || File.Exists(PathOf(name));
        }
    }

    /// <summary>
    /// Returns the names of all files in a folder and its subfolders, including pending writes, but without the lock file and unfinished
    /// files.
    /// </summary>
    public IEnumerable<string> Names(string folder = "")
    {
        var top = System.IO.Path.TrimEndingDirectorySeparator(PathOf(folder));
        string[] pending, deleted;
        lock (gate)
        {
            pending = [.. PendingNames, .. protectedFiles.Where(one => one.Value is not null).Select(one => one.Key)];
            deleted = [.. pendingWrites.Where(one => one.Value is null).Select(one => one.Key)];
        }
        var written = !Directory.Exists(top) ? [] :
            Directory.EnumerateFiles(top, "*", new EnumerationOptions { RecurseSubdirectories = true, AttributesToSkip = 0 })
                .Select(NormalizeName)
                .Where(name => name != DataFolderLock.FileName && AtomicFileStore.IsComplete(name));
        return written.Except(deleted)
            .Union(pending.Where(name => PathOf(name).StartsWith(top + System.IO.Path.DirectorySeparatorChar, StringComparison.Ordinal)));
    }

    /// <summary>
    /// Writes the file before it returns. Throws on failure; the previous version is still there then. If the folder is unavailable or the
    /// file protected, keeps the data in memory and does not throw.
    /// </summary>
    public void Write(string name, ReadOnlySpan<byte> bytes)
    {
        name = NormalizeName(name);
        var canWrite = TryAcquireFolder();
        lock (gate)
        {
            // Wait while its backup is written, too. Otherwise the new backup could be mistaken for that of another program.
            while (currentWrite is { } now && AtomicFileStore.OriginalNameOf(now.Name) == AtomicFileStore.OriginalNameOf(name)) Monitor.Wait(gate);
            if (IsProtected(name)) protectedFiles[name] = bytes.ToArray();
            else if (canWrite) store.Replace(name, bytes.ToArray());
            else
            {
                pendingWrites[name] = bytes.ToArray();
                Monitor.PulseAll(gate);
                return;
            }
            pendingWrites.Remove(name);
            isFailing &= pendingWrites.Count > 0;
        }
    }

    /// <summary>
    /// Queues a write for the background thread, so that no frame waits for the disk. Of several writes to one file only the last counts.
    /// Failed writes are repeated, for example on a full disk or while the folder is unavailable.
    /// </summary>
    public void WriteSoon(string name, byte[] bytes)
    {
        name = NormalizeName(name);
        lock (gate)
        {
            if (closed) log.Error($"{name} was not written, because the game has ended. The file on disk is unchanged.");
            else pendingWrites[name] = bytes;
            Monitor.PulseAll(gate);
        }
    }

    /// <summary>
    /// Makes a file or its backup identical to the other one, in the background. Does nothing if the game has written the file since the
    /// start: then both are up to date.
    /// </summary>
    public void Repair(string name, byte[] bytes)
    {
        name = NormalizeName(name);
        var original = AtomicFileStore.OriginalNameOf(name);
        lock (gate)
        {
            if (closed || wasUnavailableAtStart || protectedFiles.ContainsKey(original) || pendingWrites.ContainsKey(original)
                || currentWrite?.Name == original || store.IsWrittenHere(original) || store.HasContent(name, bytes)) return;
            pendingWrites[name] = bytes;
            Monitor.PulseAll(gate);
        }
    }

    /// <summary>
    /// Whether all writes to a file have reached the disk. Also true if the folder is not writable: waiting would not help.
    /// </summary>
    public bool IsFlushed(string name)
    {
        name = NormalizeName(name);
        lock (gate) return folderLock.Failure is not null || (!pendingWrites.ContainsKey(name) && currentWrite?.Name != name);
    }

    /// <summary>
    /// Like <see cref="Read"/>, for callers that can continue without the file. If it exists but stays unreadable for a moment, logs the
    /// error, calls <see cref="ProtectFile"/> and returns null. A file with a damaged sector is renamed instead.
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
                // Another program, usually a virus scanner, may lock the file for a moment.
                if (totalReadDelay < ReadTimeout)
                {
                    Thread.Sleep(RetryDelay);
                    totalReadDelay += RetryDelay;
                    continue;
                }
                if (SetAsideUnreadable(name)) return null;
                ProtectFile(name);
                log.Error(exception, $"{name} can't be read. This session continues without the file and does not change it");
                return null;
            }
        }
    }

    /// <inheritdoc cref="AtomicFileStore.SetAsideUnreadable"/>
    public bool SetAsideUnreadable(string name)
    {
        lock (gate) return store.SetAsideUnreadable(NormalizeName(name));
    }

    /// <summary>
    /// Keeps an existing file and its backup unchanged for the rest of the session, because the caller continues without having read one
    /// of them. Later writes stay in memory.
    /// </summary>
    public void ProtectFile(string name)
    {
        lock (gate) protectedFiles.TryAdd(AtomicFileStore.OriginalNameOf(NormalizeName(name)), null);
    }

    /// <summary>Returns the name of a file's backup. See <see cref="MirroredFile"/>.</summary>
    public static string BackupNameOf(string name) => AtomicFileStore.BackupNameOf(name);

    /// <summary>
    /// Deletes a file, its backup and all copies, so that none of its data stays on the disk. If the file is locked or the folder
    /// unavailable, deletes it as soon as that is possible.
    /// </summary>
    public void Delete(string name)
    {
        name = NormalizeName(name);
        lock (gate)
        {
            foreach (var one in new[] { name, BackupNameOf(name) })
            {
                while (currentWrite?.Name == one) Monitor.Wait(gate);
                pendingWrites.Remove(one);
                // The folder may contain a file of this name that the game has not seen. Delete it only in memory.
                if (wasUnavailableAtStart && !store.IsWrittenHere(one)) protectedFiles[one] = null;
                else protectedFiles.Remove(one);
            }
            if (protectedFiles.ContainsKey(name)) return;
            try
            {
                store.Delete(name);
                if (MatchesDisk(name, null)) return;
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                log.Info($"{name} can't be deleted yet and will be tried again: {exception.Message}");
            }
            if (closed) return;
            pendingWrites[name] = null;
            Monitor.PulseAll(gate);
        }
    }

    /// <summary>Deletes the copies that were kept because the file was damaged or had not been read.</summary>
    public void DeleteCopies(string name)
    {
        foreach (var copy in store.FindCopies(NormalizeName(name))) Delete(copy);
    }

    /// <summary>
    /// Copies a damaged file and returns the name of the copy. If that fails, for example on a full disk, the file is not overwritten until
    /// a copy succeeds.
    /// </summary>
    public string BackUpDamaged(string name)
    {
        name = NormalizeName(name);
        lock (gate)
        {
            try
            {
                return store.Copy(name);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                log.Error(exception, $"Damaged file {name} could not be copied. It will not be overwritten until a copy succeeds");
                return name;
            }
        }
    }

    /// <summary>
    /// Stores the original data beside a file that was created from it, because only a part was readable. Deleting that file deletes the
    /// original too.
    /// </summary>
    public void StoreCopy(string name, byte[] bytes)
    {
        lock (gate) store.StoreCopy(NormalizeName(name), bytes);
    }

    /// <summary>
    /// Waits until all writes have reached the disk, and returns false after a timeout. Does not wait for a folder that is not writable.
    /// </summary>
    public bool Flush() => Flush(retryTimeout: null);

    /// <summary>
    /// Like <see cref="Flush()"/>, but after a failed write waits for only one more attempt: on a full disk a player would wait in vain.
    /// </summary>
    public bool TryFlush() => Flush(FlushRetryTimeout);

    public void Dispose()
    {
        lock (gate)
        {
            if (closed) return;
            closed = true;
            closedAt = Stopwatch.GetTimestamp();
            Monitor.PulseAll(gate);
        }
        // The thread ends when everything is written, or after FileSystem.ShutdownRetryTime.
        var isDone = writer.Join(Timeout);
        if (!isDone || (pendingWrites.Count > 0 && !wasUnavailableAtStart))
            log.Error($"Some files could not be written to {Path} and are unchanged: {string.Join(", ", PendingNames)}.");
        // Unlock the folder only if the thread has ended: while it may still write, no other game may start.
        if (isDone) folderLock.Dispose();
    }

    /// <param name="retryTimeout">Maximum time to wait for one more attempt after a failed write. Null to wait for as many as there is time for.</param>
    private bool Flush(TimeSpan? retryTimeout)
    {
        var start = Stopwatch.GetTimestamp();
        long? failure = null;
        lock (gate)
        {
            while ((pendingWrites.Count > 0 && folderLock.Failure is null) || currentWrite is not null)
            {
                if (isFailing && retryTimeout is not null) failure ??= Stopwatch.GetTimestamp();
                // An attempt that began earlier may have left out the newest files.
                if (lastFailedAttempt > failure) return false;
                var left = failure is { } since ? retryTimeout!.Value - Stopwatch.GetElapsedTime(since) : Timeout - Stopwatch.GetElapsedTime(start);
                if (left <= TimeSpan.Zero) return false;
                Monitor.Wait(gate, left);
            }
        }
        return true;
    }

    /// <summary>Normalises a file name, so that all spellings of its path give the same key.</summary>
    private string NormalizeName(string name) => System.IO.Path.GetRelativePath(Path, PathOf(name)).Replace('\\', '/');

    /// <summary>Returns whether this game may write now. If the folder was recreated or replaced, queues all files that it lacks.</summary>
    private bool TryAcquireFolder(bool atOnce = false)
    {
        if (folderLock.Holds()) return true;
        // Block reads until it is known which files the new folder lacks.
        lock (gate)
        {
            var canWrite = folderLock.Take(atOnce, out var isNew);
            if (isNew)
            {
                folderChanges++;
                if (wasEmptyAtStart && !folderLock.HadMark)
                {
                    // This may be the real home directory, mounted only now. Its files take precedence; those that it lacks are written as
                    // usual.
                    wasUnavailableAtStart = true;
                    foreach (var (name, bytes) in store.ForgetReplaced()) pendingWrites.TryAdd(name, bytes);
                }
                foreach (var (name, bytes) in store.FindMissing().Where(one => one.Name != currentWrite?.Name))
                    pendingWrites.TryAdd(name, bytes);
                foreach (var (name, bytes) in protectedFiles)
                {
                    if (bytes is not null) pendingWrites.TryAdd(name, bytes);
                }
            }
            if (folderLock.IsLost && !isLossLogged)
            {
                isLossLogged = true;
                log.Error(folderLock.Failure!, $"Another game has locked {Path}. Nothing more will be saved in this session");
            }
            Monitor.PulseAll(gate);
            return canWrite;
        }
    }

    /// <summary>
    /// Whether the file on disk must stay unchanged, together with its backup. If the file does not exist, removes the protection,
    /// so that a new one can be written.
    /// </summary>
    private bool IsProtected(string name)
    {
        if (folderLock.IsLost) return true;
        name = AtomicFileStore.OriginalNameOf(name);
        if (!protectedFiles.ContainsKey(name) && (!wasUnavailableAtStart || store.IsWrittenHere(name))) return false;
        if (store.Exists(name)) return true;
        protectedFiles.Remove(name);
        protectedFiles.Remove(BackupNameOf(name));
        return false;
    }

    /// <summary>
    /// Whether the disk matches the last write or deletion. The folder may have disappeared meanwhile, or have come back with a file that
    /// was deleted while it was unavailable.
    /// </summary>
    private bool MatchesDisk(string name, byte[]? bytes) => !folderLock.IsUnavailable && (bytes is not null || !store.Exists(name));

    private void WriteInBackground()
    {
        while (true)
        {
            lock (gate)
            {
                while (pendingWrites.Count == 0)
                {
                    if (closed) return;
                    Monitor.Wait(gate);
                }
            }
            // After the game has ended, give a missing folder half of the remaining time to come back before creating a new one.
            var canWrite = TryAcquireFolder(atOnce: closed && Stopwatch.GetElapsedTime(closedAt) >= fileSystem.ShutdownRetryTime / 2)
                || folderLock.IsLost;
            string[] names;
            var attempt = Stopwatch.GetTimestamp();
            // The backups come last: the files themselves must be safe first.
            lock (gate) names = [.. pendingWrites.Keys.OrderBy(AtomicFileStore.IsBackup)];
            // Try all files: one that can't be written must not block the others.
            var failed = canWrite ? names.Where(name => !TryWrite(name, !isFailing)).ToArray() : names;
            lock (gate)
            {
                isLosingData = !canWrite || !failed.All(AtomicFileStore.IsBackup);
                isFailing = failed.Length > 0 && pendingWrites.Count > 0;
                if (!isFailing) continue;
                if (canWrite) lastFailedAttempt = attempt;
                Monitor.PulseAll(gate);
                // Keep trying for a while after the game has ended, because a virus scanner may lock a file for a second.
                if (closed && ((wasUnavailableAtStart && folderLock.Failure is not null)
                    || Stopwatch.GetElapsedTime(closedAt) >= fileSystem.ShutdownRetryTime)) return;
                var mayReturn = !canWrite && folderLock.Failure is null;
                Monitor.Wait(gate, TimeSpan.FromSeconds(closed || mayReturn ? 0.1 : 1));
            }
        }
    }

    private bool TryWrite(string name, bool logFailure)
    {
        byte[]? bytes;
        int change;
        lock (gate)
        {
            if (!pendingWrites.Remove(name, out bytes)) return true;
            if (bytes is not null && IsProtected(name))
            {
                protectedFiles[name] = bytes;
                Monitor.PulseAll(gate);
                return true;
            }
            (currentWrite, change) = ((name, bytes), folderChanges);
        }
        try
        {
            if (bytes is null) store.Delete(name);
            else store.Replace(name, bytes);
        }
        catch (Exception exception)
        {
            if (logFailure) log.Error(exception, $"{name} could not be written to {Path} and will be tried again");
            change = -1;
        }
        lock (gate)
        {
            currentWrite = null;
            var isDone = change == folderChanges && MatchesDisk(name, bytes);
            if (!isDone) pendingWrites.TryAdd(name, bytes);
            isFailing &= pendingWrites.Count > 0;
            Monitor.PulseAll(gate);
            return isDone;
        }
    }
}
