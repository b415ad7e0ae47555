/*
 * Tests how DataFolder, and MirroredFile and Preferences on top of it, keep data when a disk is
 * full, a file is locked or damaged, or the folder vanishes and returns. A test typically opens a
 * DataFolder in a temporary directory, disturbs it, and compares what the DataFolder returns with
 * what is on the disk. Disturbances come from FileSystem subclasses passed to the constructor, or
 * from changes made directly with File and Directory. WriteSoon leaves the writing to the
 * background, so tests flush, dispose or wait before they look at the disk.
 */
using System.Diagnostics;
using System.Text;
using Microsoft.Win32.SafeHandles;

namespace Pawnhollow.Tests;

public sealed class DataFolderTests : IDisposable
{
    /// <summary>Timeout for background threads, long enough for a busy machine.</summary>
    private static readonly TimeSpan LongEnough = TimeSpan.FromMinutes(1);

    private readonly string path = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly Log log = new();

    /// <summary>
    /// The DataFolders must be closed by now, as Windows does not delete a directory with an open
    /// file in it.
    /// </summary>
    public void Dispose() => Directory.Delete(path, true);

    /// <summary>
    /// Whichever step fails, Write must report it to the caller and leave the previous content
    /// readable. The same DataFolder must then save again as soon as the steps work.
    /// </summary>
    [Theory]
    [InlineData("create")]
    [InlineData("write")]
    [InlineData("flush")]
    [InlineData("replace")]
    public void Failed_write_keeps_previous_file(string step)
    {
        var system = new FailingFileSystem();
        using var folder = new DataFolder(path, log, system);
        folder.Write("save.json", "first"u8);
        system.FailingStep = step;
        Assert.Throws<IOException>(() => folder.Write("save.json", "second"u8));
        Assert.Equal("first", Text(folder, "save.json"));
        system.FailingStep = "";
        folder.WriteSoon("save.json", [.. "third"u8]);
        Assert.True(folder.Flush());
        Assert.Equal("third", File.ReadAllText(Path.Combine(path, "save.json")));
    }

    /// <summary>A virus scanner reads each new file for a moment. Windows does not replace it meanwhile.</summary>
    [Fact]
    public void File_is_replaced_although_another_program_reads_it()
    {
        var (file, next) = (Path.Combine(path, "save.json"), Path.Combine(path, "save.json.new"));
        File.WriteAllText(file, "first");
        File.WriteAllText(next, "second");
        var scanner = File.OpenRead(file);
        // OpenRead does not let others delete or replace the file on Windows. The thread closes it
        // after about 20 ms, so Replace has to keep trying at least that long there.
        var end = new Thread(() =>
        {
            Thread.Sleep(20);
            scanner.Dispose();
        });
        end.Start();
        new FileSystem().Replace(next, file);
        end.Join();
        Assert.Equal("second", File.ReadAllText(file));
    }

    /// <summary>
    /// A rename works no earlier than half a second after the last flush of a new file. If a retry
    /// wrote the file anew, the scan would start again, so the finished file must be kept until it
    /// can be renamed.
    /// </summary>
    [Fact]
    public void File_is_saved_although_scanner_locks_each_new_one()
    {
        using var folder = new DataFolder(path, log, new ScannedFileSystem());
        folder.WriteSoon("save.json", [.. "first"u8]);
        Assert.True(folder.Flush());
        Assert.Equal("first", File.ReadAllText(Path.Combine(path, "save.json")));
    }

    /// <summary>On Windows, programs for backups lock a file while they read it.</summary>
    [Fact]
    public void File_locked_during_save_leaves_no_copy()
    {
        var file = Path.Combine(path, "save.json");
        using var folder = new DataFolder(path, log);
        folder.Write("save.json", "first"u8);
        // With FileShare.None, other attempts to open the file fail until this stream is closed,
        // so the second version can't be saved yet and TryFlush has to return false.
        using (new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.None))
        {
            folder.WriteSoon("save.json", [.. "second"u8]);
            Assert.False(folder.TryFlush());
        }
        Assert.True(folder.Flush());
        Assert.Equal("second", File.ReadAllText(file));
        // The file on the disk was still the DataFolder's own first version. A copy here would
        // mean that the failed attempt made it look like a file of another program.
        Assert.Empty(Directory.GetFiles(path, "*.unreadable-*"));
    }

    [Fact]
    public void Flush_retries_failed_write_with_newest_bytes()
    {
        var system = new FailingFileSystem { FailingStep = "write" };
        using var folder = new DataFolder(path, log, system);
        folder.WriteSoon("a/save.json", [.. "first"u8]);
        folder.WriteSoon("a/save.json", [.. "second"u8]);
        // Nothing is on the disk yet, so this text comes from memory. The later of two waiting
        // writes to one name wins, both here and in the flush below.
        Assert.Equal("second", Text(folder, "a/save.json"));
        system.FailingStep = "";
        Assert.True(folder.Flush());
        Assert.Equal("second", File.ReadAllText(Path.Combine(path, "a/save.json")));
    }

    [Fact]
    public void Unwritable_file_does_not_block_other_files()
    {
        // A directory with the name of the file makes saving first.json impossible. Disposal must
        // give up on it and still write second.json.
        Directory.CreateDirectory(Path.Combine(path, "first.json"));
        using (var folder = new DataFolder(path, log))
        {
            folder.WriteSoon("first.json", [.. "1"u8]);
            folder.WriteSoon("second.json", [.. "2"u8]);
        }
        Assert.Equal("2", File.ReadAllText(Path.Combine(path, "second.json")));
    }

    [Fact]
    public void Backup_is_deleted_on_full_disk_to_make_room_for_file()
    {
        var disk = new SmallFileSystem(path) { Size = 10_000 };
        using var folder = new DataFolder(path, log, disk);
        var file = new MirroredFile(folder, "save.json", log);
        file.Write(List(700));
        Assert.True(folder.Flush());
        // There is room for the new file only after the old backup is deleted, and no room for a new backup.
        disk.Size = disk.Used - 700 + 900;
        // Counting the lists alone, file and backup use 1400 bytes and the disk now holds 1600.
        // Writing 900 more needs 2300, which fails, but after the backup's 700 are freed it needs
        // exactly 1600. The finished file then uses 900, and a backup of another 900 would need
        // 1800, so it can't be written.
        file.Write(List(900));
        Assert.True(folder.Flush());
        // The missing backup must not make the folder count as unable to save.
        Assert.Equal((true, false), (folder.IsPersistent, folder.Has("save.json.last")));
        // The file's 900 bytes and 1000 new ones exceed the 1600, and no backup is left to delete.
        // The caller must learn of it, and the old list must survive.
        Assert.Throws<IOException>(() => file.Write(List(1000)));
        // Compares just the first 900 bytes, so the stored file may be longer than the list. Byte
        // 900 still tells the lists apart: it is the closing bracket here, but a digit in the list
        // of 1000.
        Assert.Equal(List(900), folder.Read("save.json")![..900]);
        // A small list fits next to the old file, and after the replacement there is room for a
        // backup again, which must then be made.
        file.Write(List(300));
        Assert.True(folder.Flush());
        Assert.Equal(folder.Read("save.json"), folder.Read("save.json.last"));

        // The two brackets are part of the length, so List(5) is "[111]" and the sizes above are
        // exact.
        static byte[] List(int length) => Encoding.UTF8.GetBytes($"[{new string('1', length - 2)}]");
    }

    /// <summary>The file itself is on the disk, so a child must not be warned that the game can't save.</summary>
    [Fact]
    public void Unwritable_backup_does_not_count_as_lost_data()
    {
        // A directory in place of the backup makes each attempt to write the backup fail, while
        // the file itself can be saved.
        Directory.CreateDirectory(Path.Combine(path, "save.json.last"));
        using var folder = new DataFolder(path, log, new FailingFileSystem());
        new MirroredFile(folder, "save.json", log).Write("{}"u8);
        // SpinUntil returns false if the condition did not come true in time. The assertion thus
        // demands that the folder stays persistent for 500 ms, in which the background can try the
        // backup and fail.
        Assert.False(SpinWait.SpinUntil(() => !folder.IsPersistent, 500));
        // The failure is still visible to code that asks for the backup by name.
        Assert.False(folder.IsFlushed("save.json.last"));
    }

    [Fact]
    public void Backup_of_damaged_file_is_kept_on_full_disk()
    {
        var disk = new SmallFileSystem(path) { Size = 10_000 };
        using var folder = new DataFolder(path, log, disk);
        new MirroredFile(folder, "preferences.json", log).Write("""{"language":"fi"}"""u8);
        Assert.True(folder.Flush());
        // Cuts off the closing brace, so the file counts as damaged and the backup becomes the one
        // whole copy.
        File.WriteAllText(Path.Combine(path, "preferences.json"), """{"language":"fi" """);
        var preferences = new Preferences(folder, log);
        Assert.Equal("fi", preferences.Get("language"));
        // Leaves no free byte, so nothing can be written unless something is deleted first.
        disk.Size = disk.Used;
        preferences.Set("music", "off");
        // The write happens in the background, so the test has to wait until its failure shows.
        Assert.True(SpinWait.SpinUntil(() => !folder.IsPersistent, LongEnough));
        // Deleting the backup would make room, as in the test with the lists above. Here it must
        // stay, because the file it belongs to is damaged.
        Assert.Contains("fi", File.ReadAllText(Path.Combine(path, "preferences.json.last")));
        disk.Size = 10_000;
        Assert.True(folder.Flush());
        Assert.Contains("off", File.ReadAllText(Path.Combine(path, "preferences.json")));
    }

    /// <summary>A player waits for this at each change of the profile.</summary>
    [Fact]
    public void TryFlush_waits_for_one_retry_on_full_disk()
    {
        using var folder = new DataFolder(path, log, new FailingFileSystem { FailingStep = "write" });
        folder.WriteSoon("save.json", [.. "first"u8]);
        var start = Stopwatch.GetTimestamp();
        Assert.False(folder.TryFlush());
        // The lower bound shows that TryFlush waited for another attempt instead of giving up at
        // the first failure. The upper bound limits how long a player can be held up.
        Assert.InRange(Stopwatch.GetElapsedTime(start).TotalSeconds, 0.5, 5);
    }

    /// <summary>
    /// Another program had the file open until the last game ended, so only the backup has the newest progress. The next game loads the older
    /// file, and may save at once.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Newer_backup_is_copied_before_it_is_overwritten(bool savesAtOnce)
    {
        using (var folder = new DataFolder(path, log)) new Preferences(folder, log).Set("crowns", "1");
        // The DataFolder above is already disposed, so file and backup exist, and this changes the
        // backup without its knowledge.
        File.WriteAllText(Path.Combine(path, "preferences.json.last"), """{"crowns":"9"}""");
        // The second start must find nothing more to copy. Assert.Single below fails if the two
        // starts make two copies.
        for (var start = 0; start < 2; start++)
        {
            using var folder = new DataFolder(path, log);
            var preferences = new Preferences(folder, log);
            Assert.Equal("1", preferences.Get("crowns"));
            // The value differs between the starts, so each start really changes the file.
            if (savesAtOnce) preferences.Set("start", $"{start}");
        }
        Assert.Contains("9", File.ReadAllText(Assert.Single(Directory.GetFiles(path, "*.unreadable-*"))));
        // After the newer backup has been copied aside, the backup must match the file again, with
        // or without a save by the game.
        Assert.Equal(File.ReadAllText(Path.Combine(path, "preferences.json")), File.ReadAllText(Path.Combine(path, "preferences.json.last")));
    }

    /// <summary>Backups are written in the background. The next save must not mistake them for files of another program.</summary>
    [Fact]
    public void Quick_saves_on_slow_disk_leave_no_copies()
    {
        using (var folder = new DataFolder(path, log, new SlowFileSystem()))
        {
            var file = new MirroredFile(folder, "save.json", log);
            // Replacing the backup takes at least 100 ms, but a save follows about every 20 ms, so
            // several saves arrive while one backup is still being replaced.
            for (var save = 0; save < 8; save++)
            {
                file.Write(Encoding.UTF8.GetBytes($"{save}"));
                Thread.Sleep(20);
            }
        }
        Assert.Empty(Directory.GetFiles(path, "*.unreadable-*"));
        // Disposal has to finish the last backup, or the two files would differ here.
        Assert.Equal(File.ReadAllBytes(Path.Combine(path, "save.json")), File.ReadAllBytes(Path.Combine(path, "save.json.last")));
    }

    [Fact]
    public void DataFolder_saves_again_after_start_on_full_disk()
    {
        using (var folder = new DataFolder(path, log)) folder.Write("save.json", "first"u8);
        // Size is still 0, so the first write fails, even that of the mark in the lock file. The
        // constructor must cope with this and not throw.
        var disk = new SmallFileSystem(path);
        using var full = new DataFolder(path, log, disk);
        full.WriteSoon("save.json", [.. "second"u8]);
        // Waits until the background has noticed the full disk. With more room from the start, the
        // test would prove nothing about recovery.
        Assert.True(SpinWait.SpinUntil(() => !full.IsPersistent, LongEnough));
        disk.Size = 10_000;
        Assert.True(full.Flush());
        Assert.Equal((true, "second"), (full.IsPersistent, File.ReadAllText(Path.Combine(path, "save.json"))));
    }

    /// <summary>The path leads through a file, so writing fails for every user, even for root.</summary>
    [Fact]
    public void DataFolder_keeps_data_in_memory_if_path_is_not_writable()
    {
        File.WriteAllText(Path.Combine(path, "file"), "");
        using var folder = new DataFolder(Path.Combine(path, "file", "Pawnhollow"), log);
        folder.Write("save.json", "first"u8);
        folder.WriteSoon("save.json", [.. "second"u8]);
        // Flush succeeds although nothing can reach the disk. IsPersistent is what tells that the
        // data is held in memory alone.
        Assert.True(folder.Flush());
        Assert.Equal(("second", false), (Text(folder, "save.json"), folder.IsPersistent));
    }

    /// <summary>
    /// For example, in a read-only home directory, or in a system folder that a teacher has configured by mistake. The game must start at
    /// once.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("elsewhere")]
    public void DataFolder_does_not_wait_for_path_that_cannot_exist(string home)
    {
        File.WriteAllText(Path.Combine(path, "share"), "");
        var disk = new MountCheckCounter(Path.Combine(path, home));
        using var folder = new DataFolder(Path.Combine(path, "share", "Pawnhollow"), log, disk);
        // Home is read once per check, so a count of 1 shows that the constructor gave up after
        // its first failed attempt instead of waiting for the path to appear.
        Assert.Equal((false, 1), (folder.IsPersistent, disk.MountChecks));
    }

    [Fact]
    public void Dispose_retries_write_of_locked_file()
    {
        var system = new FailingFileSystem { FailingStep = "replace", Timeout = TimeSpan.FromMinutes(1) };
        // The first message in the log ends the failures. The write thus fails until the
        // DataFolder logs something, and a later attempt during disposal must succeed within the
        // timeout.
        log.Written += _ => system.FailingStep = "";
        using (var folder = new DataFolder(path, log, system)) folder.WriteSoon("save.json", [.. "last"u8]);
        Assert.Equal("last", File.ReadAllText(Path.Combine(path, "save.json")));
    }

    [Fact]
    public void Deletion_of_locked_file_is_retried()
    {
        using var folder = new DataFolder(path, log, new LockedFileSystem());
        folder.Write("secrets/login", "token"u8);
        folder.Delete("secrets/login");
        // The name must be gone at once, although the first three attempts to delete the file
        // fail. Flush then has to go on until the file is really deleted.
        Assert.False(folder.Has("secrets/login"));
        Assert.True(folder.Flush());
        Assert.False(File.Exists(Path.Combine(path, "secrets/login")));
    }

    /// <summary>A network home directory can be disconnected for a moment. Its files must not count as deleted meanwhile.</summary>
    [Fact]
    public void Disconnected_folder_is_not_treated_as_empty()
    {
        SkipOnWindows();
        var home = Path.Combine(path, "home");
        using var folder = new DataFolder(home, log);
        folder.Write("save.json", "1"u8);
        folder.Write("gone.json", "1"u8);
        File.WriteAllText(Path.Combine(home, "unread.json"), "old");
        Directory.Move(home, home + "-away");
        // This file was never read, so its content is unknown. Null would claim that it does not
        // exist, and a caller could then start with empty data and overwrite it.
        Assert.Throws<IOException>(() => folder.Read("unread.json"));
        // This one was written by the DataFolder, so it can be answered from memory while the
        // directory is away.
        Assert.Equal("1", Text(folder, "save.json"));
        folder.WriteSoon("save.json", [.. "2"u8]);
        folder.Delete("gone.json");
        // A deletion that can't reach the disk yet already counts for reading, and the flush below
        // must carry it out on the returned directory.
        Assert.Null(folder.Read("gone.json"));
        Directory.Move(home + "-away", home);
        Assert.True(folder.Flush());
        Assert.Equal(("2", "old", false), (File.ReadAllText(Path.Combine(home, "save.json")), Text(folder, "unread.json"), folder.Has("gone.json")));
        // Flush may return before the folder is reported as persistent again, so this waits.
        Assert.True(SpinWait.SpinUntil(() => folder.IsPersistent, LongEnough));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Deleted_or_emptied_folder_is_restored_from_memory(bool isOnlyEmptied)
    {
        SkipOnWindows();
        var home = Path.Combine(path, "home");
        Directory.CreateDirectory(home);
        File.WriteAllText(Path.Combine(home, "read.json"), "read");
        using (var folder = new DataFolder(home, log))
        {
            Assert.Equal("read", Text(folder, "read.json"));
            folder.Write("save.json", "1"u8);
            folder.Write("deleted.json", "1"u8);
            folder.Delete("deleted.json");
            Directory.Delete(home, true);
            if (isOnlyEmptied) Directory.CreateDirectory(home);
            folder.WriteSoon("late.json", [.. "2"u8]);
        }
        // What was read must come back as well as what was written, since memory holds both. The
        // deleted file must not return, and the lock file in-use is created anew.
        Assert.Equal(["in-use", "late.json", "read.json", "save.json"], Directory.GetFiles(home).Select(Path.GetFileName).Order());
    }

    [Fact]
    public void Folder_that_appears_late_keeps_its_files_and_gets_new_ones()
    {
        var home = Path.Combine(path, "home");
        // A file in place of the home directory lets the DataFolder start without its folder. The
        // real one, with older files, is moved in further below.
        File.WriteAllText(home, "");
        var old = Directory.CreateDirectory(home + "-away").FullName;
        foreach (var name in new[] { "in-use", "save.json", "lost.json.last", "deleted.json" }) File.WriteAllText(Path.Combine(old, name), "old");
        using (var folder = new DataFolder(home, log))
        {
            Assert.Null(folder.ReadOrProtect("save.json"));
            File.Delete(home);
            Directory.Move(old, home);
            foreach (var name in new[] { "save.json", "lost.json", "new.json" }) folder.WriteSoon(name, [.. "new"u8]);
            folder.Delete("deleted.json");
            Assert.True(SpinWait.SpinUntil(() => File.Exists(Path.Combine(home, "new.json")), LongEnough));
            // Within this run the new text counts, though the older file stays on the disk. The
            // folder is therefore not persistent, even after new.json was saved.
            Assert.Equal(("new", false), (Text(folder, "save.json"), folder.IsPersistent));
        }
        // Files that were there before must survive: save.json is not overwritten and deleted.json
        // not deleted. The new lost.json is held back too, because an old backup of it exists.
        // new.json meets nothing old and is written, and the lock file is emptied.
        Assert.Equal(["deleted.json old", "in-use ", "lost.json.last old", "new.json new", "save.json old"],
            Directory.GetFiles(home).Select(file => $"{Path.GetFileName(file)} {File.ReadAllText(file)}").Order());
    }

    /// <summary>
    /// Needs many runs: the race occurs only if the home directory returns in the microseconds between an attempt to lock the folder and
    /// the check whether it is missing.
    /// </summary>
    [Fact]
    public void Home_mounted_during_start_is_used()
    {
        SkipOnWindows();
        for (var start = 0; start < (LongTests.IsWanted ? 1000 : 60); start++)
        {
            var home = new NetworkHome(Path.Combine(path, $"{start}"));
            File.WriteAllText(Path.Combine(home.Path, "save.json"), "old");
            home.MakeUnavailable();
            var back = new Thread(home.MakeAvailable);
            back.Start();
            // The constructor runs while the other thread brings the home directory back.
            // Whichever is first, the old file must be found. The number of the start is in the
            // tuple to show in a failure which run it was.
            using (var folder = new DataFolder(home.Path, log)) Assert.Equal((start, true, "old"), (start, folder.IsPersistent, Text(folder, "save.json")));
            back.Join();
        }
    }

    [Fact]
    public void DataFolder_waits_again_for_folder_that_disconnects_again()
    {
        SkipOnWindows();
        var home = new NetworkHome(Path.Combine(path, "home"));
        var own = Path.Combine(home.Path, "game");
        var disk = new ManualClockFileSystem();
        using (var folder = new DataFolder(own, log, disk))
        {
            // The manual clock runs on to 4.5 seconds over three rounds, so time counted for an
            // earlier disconnection must not shorten the wait in a later one.
            for (var time = 0; time < 3; time++)
            {
                home.ReplaceWithEmptyFolder();
                folder.Write("save.json", "before"u8);
                // Time passes for the DataFolder without a real delay. The write that follows
                // gives it a reason to look at the folder again.
                disk.Manual.Advance(1.5);
                folder.Write("save.json", Encoding.UTF8.GetBytes($"{time}"));
                Assert.True(SpinWait.SpinUntil(() => !folder.IsPersistent, LongEnough));
                // The home is an empty directory now. Data created in it would be in the wrong
                // place once the real home returns.
                Assert.False(Directory.Exists(own));
                home.MakeAvailable();
                Assert.True(folder.Flush());
                Assert.Equal(($"{time}", true), (File.ReadAllText(Path.Combine(own, "save.json")), folder.IsPersistent));
            }
            home.ReplaceWithEmptyFolder();
            folder.WriteSoon("save.json", [.. "last"u8]);
            // Brings the home back while the DataFolder is being disposed. Disposal must wait for
            // it, for which ShutdownRetryTime allows a minute.
            new Thread(() =>
            {
                Thread.Sleep(300);
                home.MakeAvailable();
            }).Start();
        }
        Assert.Equal("last", File.ReadAllText(Path.Combine(own, "save.json")));
    }

    [Fact]
    public void DataFolder_keeps_files_of_home_mounted_after_start()
    {
        SkipOnWindows();
        var home = new NetworkHome(Path.Combine(path, "home"));
        var own = Path.Combine(home.Path, "game");
        using (var folder = new DataFolder(own, log))
        {
            folder.Write("save.json", "old"u8);
            folder.Write("gone.json", "old"u8);
        }
        // Makes the lock file look as if the last game had ended a day ago, not a moment before
        // this start.
        File.SetLastWriteTimeUtc(Path.Combine(own, "in-use"), DateTime.UtcNow.AddDays(-1));
        home.ReplaceWithEmptyFolder();
        using (var folder = new DataFolder(own, log))
        {
            folder.Write("save.json", "first"u8);
            folder.Write("new.json", "first"u8);
            // This deletes a file that the DataFolder can't see. The expected list shows that the
            // real file must survive, as the game did not know its content.
            folder.Delete("gone.json");
            home.MakeAvailable();
            folder.WriteSoon("save.json", [.. "second"u8]);
            Assert.True(folder.Flush());
            Assert.Equal(("second", false), (Text(folder, "save.json"), folder.IsPersistent));
        }
        // In the returned home, existing files win over those of this run: save.json and gone.json
        // stay old. Just new.json, which was not there, is added.
        Assert.Equal(["gone.json old", "in-use ", "new.json first", "save.json old"],
            Directory.GetFiles(own).Select(file => $"{Path.GetFileName(file)} {File.ReadAllText(file)}").Order());
    }

    /// <summary>For example, after the folder was restored from a backup, or a server was replaced by another.</summary>
    [Fact]
    public void Folder_restored_from_older_backup_gets_newer_data()
    {
        SkipOnWindows();
        var home = Path.Combine(path, "home");
        Directory.CreateDirectory(home);
        foreach (var name in new[] { "read.json", "lost.json", "changed.json", "unread.json" }) File.WriteAllText(Path.Combine(home, name), "new");
        using (var folder = new DataFolder(home, log))
        {
            foreach (var name in new[] { "read.json", "lost.json", "changed.json" }) Assert.Equal("new", Text(folder, name));
            Directory.Delete(home, true);
            Directory.CreateDirectory(home);
            // Stands for the restored folder. Files with -1 are older than what the game has read,
            // changed.json is newer, and lost.json is missing altogether.
            foreach (var (name, days) in new[] { ("in-use", -1), ("read.json", -1), ("unread.json", -1), ("changed.json", 1) })
            {
                File.WriteAllText(Path.Combine(home, name), "");
                File.SetLastWriteTimeUtc(Path.Combine(home, name), DateTime.UtcNow.AddDays(days));
            }
            folder.Write("save.json", "1"u8);
        }
        // lost.json is missing and read.json is older than what was read, so both get the text
        // from memory, and the old read.json is copied first. changed.json is newer and stays as
        // it is. unread.json was not read, so there is nothing to restore.
        Assert.Equal(["changed.json ", "in-use ", "lost.json new", "read.json new", "read.json.unreadable-1 ", "save.json 1", "unread.json "],
            Directory.GetFiles(home).Select(file => $"{Path.GetFileName(file)} {File.ReadAllText(file)}").Order());
    }

    [Fact]
    public async Task Folder_awaited_by_two_games_is_opened_by_one()
    {
        SkipOnWindows();
        var home = new NetworkHome(Path.Combine(path, "home"));
        home.MakeUnavailable();
        Task<DataFolder>[] games = [Task.Run(() => new DataFolder(home.Path, log)), Task.Run(() => new DataFolder(home.Path, log))];
        // Gives both constructors time to find the home missing and start waiting, so that they
        // compete for the lock when it returns.
        await Task.Delay(200, TestContext.Current.CancellationToken);
        home.MakeAvailable();
        // WhenAll ends after both tasks have ended, even if one fails, so the search for the
        // successful one below sees final states.
        await Assert.ThrowsAsync<DataFolderInUseException>(() => Task.WhenAll(games));
        using var folder = await games.Single(game => game.IsCompletedSuccessfully);
        Assert.True(folder.IsPersistent);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void DataFolder_backs_up_unread_file_before_overwriting(bool wasMissing)
    {
        using var folder = new DataFolder(path, log);
        // Two ways to know the file: as missing, or with content of its own. Either way, what
        // another program puts there afterwards differs from it and must be copied before the next
        // write.
        if (wasMissing) Assert.Null(folder.Read("save.json"));
        else folder.Write("save.json", "first"u8);
        File.WriteAllText(Path.Combine(path, "save.json"), "of another");
        File.WriteAllText(Path.Combine(path, "save.json.last"), "of another, whole");
        folder.Write("save.json", "second"u8);
        folder.Write("save.json", "third"u8);
        // The name with ".last" sorts first, so the text of the backup comes first. The third
        // write must not make more copies, since it replaces the DataFolder's own file.
        Assert.Equal(["of another, whole", "of another"], Directory.GetFiles(path, "*.unreadable-1").Order().Select(File.ReadAllText));
        folder.Delete("save.json");
        Assert.Empty(folder.Names());
    }

    [Fact]
    public void DataFolder_with_deleted_lock_leaves_files_of_next_game()
    {
        SkipOnWindows();
        using var first = new DataFolder(path, log);
        first.Write("language", "fi"u8);
        File.Delete(Path.Combine(path, "in-use"));
        // This write must also notice the missing lock file and restore it, otherwise the
        // constructor below would succeed.
        first.Write("save.json", "first"u8);
        Assert.Throws<DataFolderInUseException>(() => new DataFolder(path, log));
        // This time the second game opens the folder before the first one writes again, so the
        // lock belongs to the second.
        File.Delete(Path.Combine(path, "in-use"));
        using var second = new DataFolder(path, log);
        second.Write("save.json", "second"u8);
        first.WriteSoon("save.json", [.. "third"u8]);
        Assert.True(first.Flush());
        // The first game must yield: it keeps its third text in memory and leaves the file of the
        // second game alone.
        Assert.Equal((false, true), (first.IsPersistent, second.IsPersistent));
        Assert.Equal(("third", "second"), (Text(first, "save.json"), File.ReadAllText(Path.Combine(path, "save.json"))));
    }

    /// <summary>Moves the folder away and back at random times, sometimes after the game has created a new one.</summary>
    [Fact]
    public void Latest_data_survives_random_folder_disconnections() => LongTests.PlayAll(LongTests.IsWanted ? 1200 : 24, seed =>
    {
        var home = Path.Combine(path, $"{seed}", "home");
        var random = new Random(seed);
        // Holds the last text given for a name, or null after a deletion. Names not yet used are
        // absent, so they are not checked.
        var expected = new Dictionary<string, string?>();
        for (var start = 0; start < 3; start++)
        {
            using (var folder = new DataFolder(home, log))
            {
                // Compares at each start, so that a loss in one run is found before later steps
                // can cover it up.
                foreach (var (name, text) in expected) Assert.Equal((seed, start, name, text), (seed, start, name, Find(folder, name)));
                // Four names for 40 steps make repeated writes and deletions of the same file
                // likely, also while the folder is away.
                for (var step = 0; step < 40; step++) Act(folder, $"data/{random.Next(4)}.json", $"{start}-{step}");
                BringBack();
            }
            // If the game has created a new folder, the old one could not be moved back. It must
            // not hold anything the next start needs, so it is removed.
            if (Directory.Exists(home + "-away")) Directory.Delete(home + "-away", true);
        }

        void BringBack()
        {
            try
            {
                if (!Directory.Exists(home)) Directory.Move(home + "-away", home);
            }
            catch (IOException)
            {
                // The folder cannot be moved back, because the game has just created a new one in its place.
            }
        }

        void Act(DataFolder folder, string name, string text)
        {
            switch (random.Next(7))
            {
                // Windows can't move the folder while the game has a file in it open.
                case 0 when !OperatingSystem.IsWindows() && Directory.Exists(home) && !Directory.Exists(home + "-away"):
                    Directory.Move(home, home + "-away");
                    break;
                case 1:
                    BringBack();
                    break;
                case 2:
                    folder.Delete(name);
                    expected[name] = null;
                    break;
                case 3:
                    folder.Write(name, Encoding.UTF8.GetBytes(text));
                    expected[name] = text;
                    break;
                case 4:
                    // Usually pauses for less than 60 ms. In about one of ten cases the limit is
                    // 2.5 seconds, long enough for slower reactions to a missing folder.
                    Thread.Sleep(random.Next(random.Next(10) == 0 ? 2500 : 60));
                    break;
                // Takes 5 and 6, and also 0 if the folder can't be moved away at the moment, so a
                // background write is the most frequent step.
                default:
                    folder.WriteSoon(name, Encoding.UTF8.GetBytes(text));
                    expected[name] = text;
                    break;
            }
        }
    }, atOnce: 24);

    /// <summary>On some networks, two computers can lock the same file, so the lock alone does not protect the folder.</summary>
    [Fact]
    public void DataFolder_stops_writing_if_lock_file_has_other_owner()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "On Windows, other processes cannot write to a locked file.");
        using var folder = new DataFolder(path, log);
        folder.Write("save.json", "1"u8);
        // A separate process changes both files without asking for the lock, as a second computer
        // might. The new mark in in-use is the sign that the folder has another owner.
        using (var other = Process.Start("sh", ["-c", $"printf another-game-1234 > '{path}/in-use'; printf 2 > '{path}/save.json'"]))
            other.WaitForExit();
        folder.Write("save.json", "3"u8);
        // The DataFolder must see the foreign mark before it writes. It keeps its text in memory
        // and leaves the other game's file as it is.
        Assert.Equal(("3", "2", false), (Text(folder, "save.json"), File.ReadAllText(Path.Combine(path, "save.json")), folder.IsPersistent));
    }

    [Fact]
    public void DataFolder_is_exclusive_and_rejects_paths_outside()
    {
        using (var folder = new DataFolder(path, log))
        {
            Assert.Throws<DataFolderInUseException>(() => new DataFolder(path, log));
            Assert.Throws<ArgumentException>(() => folder.Write("../elsewhere", "x"u8));
            // Backslashes have to count as separators on Linux too, or this path would pass there
            // as a harmless file name.
            Assert.Throws<ArgumentException>(() => folder.Write("a\\..\\..\\elsewhere", "x"u8));
            // Doubled and mixed separators are reduced to one form, so that one file can't be held
            // under two names.
            folder.WriteSoon("a//b\\c", [.. "one"u8]);
            Assert.Equal("one", Text(folder, "a/b/c"));
        }
        var odd = Path.Combine(path, "Åse 👑 50% #1");
        using (var folder = new DataFolder(odd + Path.DirectorySeparatorChar, log)) folder.Write("a", "x"u8);
        Assert.Equal("x", File.ReadAllText(Path.Combine(odd, "a")));
    }

    [Theory]
    [InlineData("{\"langu", "")]
    [InlineData("{\"music\":\"off\",\"langu", "off")]
    [InlineData("{\"odd\":[1,{}],\"music\":\"off\"}", "off")]
    [InlineData("{\"music\":\"off\"} and more", "off")]
    public void Preferences_read_valid_part_of_damaged_file_and_back_it_up(string text, string music)
    {
        File.WriteAllText(Path.Combine(path, "preferences.json"), text);
        using var folder = new DataFolder(path, log);
        var preferences = new Preferences(folder, log);
        Assert.Equal(music, preferences.Get("music"));
        preferences.Set("language", "fi");
        // Half a surrogate pair (of a crown emoji), as at the end of a name that was cut off.
        preferences.Set("name", "\"Åse\" \ud83d");
        folder.Flush();
        // Half a pair has no form in UTF-8 and comes back as the replacement character. The new
        // Preferences objects read the stored text, not the values held by the first one.
        Assert.Equal(("fi", "\"Åse\" \ufffd"), (new Preferences(folder, log).Get("language"), new Preferences(folder, log).Get("name")));
        // The copy must contain the damaged text exactly, including the part that could not be
        // read.
        Assert.Equal(text, File.ReadAllText(Path.Combine(path, "preferences.json.unreadable-1")));
    }

    /// <summary>The preferences contain the list of all profiles, so a single wrong bit could lose them.</summary>
    [Fact]
    public void Preferences_survive_any_flipped_bit()
    {
        using var folder = new DataFolder(path, log);
        new Preferences(folder, log).Set("profiles", """[{"name":"Mia","id":637}]""");
        Assert.True(folder.Flush());
        var file = Path.Combine(path, "preferences.json");
        var bytes = File.ReadAllBytes(file);
        for (var bit = 0; bit < bytes.Length * 8; bit++)
        {
            byte[] broken = [.. bytes];
            // Bit 19, for example, is in byte 19 / 8 = 2 and has the value 1 << 3 = 8. Each round
            // starts from the intact bytes, so there is one wrong bit at a time.
            broken[bit / 8] ^= (byte)(1 << bit % 8);
            File.WriteAllBytes(file, broken);
            // Valid JSON is not enough as a check: one flipped bit turns the 7 of 637 into a 6,
            // and the text can still be parsed. Such damage must be noticed too.
            Assert.Equal((bit, """[{"name":"Mia","id":637}]"""), (bit, new Preferences(folder, log).Get("profiles")));
        }
    }

    /// <summary>The preferences may not change for months, and the next damage could hit the other file.</summary>
    [Theory]
    [InlineData("preferences.json")]
    [InlineData("preferences.json.last")]
    public void Damaged_file_or_backup_is_repaired_at_next_start(string damaged)
    {
        using (var folder = new DataFolder(path, log)) new Preferences(folder, log).Set("language", "fi");
        var bytes = File.ReadAllBytes(Path.Combine(path, damaged));
        File.WriteAllText(Path.Combine(path, damaged), "{");
        using (var folder = new DataFolder(path, log)) Assert.Equal("fi", new Preferences(folder, log).Get("language"));
        // Both files must equal the undamaged bytes, whichever of them was damaged, though the
        // second start changes no preference.
        Assert.All(["preferences.json", "preferences.json.last"], name => Assert.Equal(bytes, File.ReadAllBytes(Path.Combine(path, name))));
    }

    [Theory]
    [InlineData("preferences.json")]
    [InlineData("preferences.json.last")]
    public void Preferences_work_in_memory_if_file_cannot_be_read(string name)
    {
        const long TooLarge = 1 << 30;
        var file = Path.Combine(path, name);
        // SetLength gives the file a size of 1 GiB without the test having to write that much.
        using (var large = File.Create(file)) large.SetLength(TooLarge);
        using var folder = new DataFolder(path, log);
        var preferences = new Preferences(folder, log);
        Assert.Equal("on", preferences.Get("music", "on"));
        preferences.Set("music", "off");
        folder.Flush();
        // The unchanged length shows that the unreadable file was not replaced, while the new
        // value works in memory.
        Assert.Equal(("off", false, TooLarge), (preferences.Get("music"), folder.IsPersistent, new FileInfo(file).Length));
    }

    [Fact]
    public void Damaged_file_is_not_overwritten_before_it_is_backed_up()
    {
        const string Damaged = "{\"music\":\"off\",";
        File.WriteAllText(Path.Combine(path, "preferences.json"), Damaged);
        var system = new FailingFileSystem { FailingStep = "write" };
        using (var folder = new DataFolder(path, log, system))
        {
            var preferences = new Preferences(folder, log);
            preferences.Set("language", "fi");
            // Old and new values are both available, although neither the copy nor the new file
            // can be written.
            Assert.Equal(("off", "fi"), (preferences.Get("music"), preferences.Get("language")));
        }
        // The failed copy has to hold back the save as well. Otherwise the damaged text, with the
        // rest of the data, would be lost.
        Assert.Equal(Damaged, File.ReadAllText(Path.Combine(path, "preferences.json")));
        using (var folder = new DataFolder(path, log, system))
        {
            var preferences = new Preferences(folder, log);
            preferences.Set("language", "fi");
            system.FailingStep = "";
            Assert.True(folder.Flush());
            // Now the copy can be made, and the save that waited for it follows.
            Assert.Equal(Damaged, Text(folder, "preferences.json.unreadable-1"));
            Assert.Equal("off", new Preferences(folder, log).Get("music"));
        }
    }

    [Fact]
    public void DataFolder_saves_again_after_damaged_file_is_removed()
    {
        File.WriteAllText(Path.Combine(path, "save.json"), "{");
        var system = new FailingFileSystem { FailingStep = "write" };
        using var folder = new DataFolder(path, log, system);
        // Writes fail at this point, so no copy can be made and the name stays protected.
        folder.BackUpDamaged("save.json");
        File.Delete(Path.Combine(path, "save.json"));
        system.FailingStep = "";
        // With the damaged file gone, there is nothing left to protect. The write must go through
        // instead of waiting for a copy that can't be made any more.
        folder.Write("save.json", "new"u8);
        Assert.Equal("new", File.ReadAllText(Path.Combine(path, "save.json")));
    }

    [Fact]
    public void Names_and_Has_include_files_not_yet_written()
    {
        var system = new FailingFileSystem { FailingStep = "write" };
        using var folder = new DataFolder(path, log, system);
        folder.WriteSoon("data/late.json", [.. "1"u8]);
        folder.WriteSoon("database.json", [.. "2"u8]);
        // The prefix is matched by whole folder names: database.json starts with the same letters
        // but is not in data.
        Assert.Equal(["data/late.json"], folder.Names("data/"));
        Assert.Equal((true, false), (folder.Has("data/late.json"), folder.Has("data")));
        system.FailingStep = "";
        Assert.True(folder.Flush());
        // With or without the slash at its end, the folder name must give the same result, now
        // also for files on the disk.
        Assert.Equal(["data/late.json"], folder.Names("data"));
        Assert.Equal(["data/late.json", "database.json"], folder.Names().Order());
        folder.Delete("data/late.json");
        Assert.Empty(folder.Names("data"));
        Assert.False(folder.Has("data/late.json"));
    }

    /// <summary>Skips tests that move or delete the data folder of a running game.</summary>
    private static void SkipOnWindows() =>
        Assert.SkipWhen(OperatingSystem.IsWindows(), "On Windows, a folder can't be moved or deleted while the game has a file in it open.");

    /// <summary>
    /// The result is null for a missing file despite its type, so that a comparison in a test fails
    /// with a readable message.
    /// </summary>
    private static string Text(DataFolder folder, string name) => Find(folder, name)!;

    private static string? Find(DataFolder folder, string name) => folder.Read(name) is { } bytes ? Encoding.UTF8.GetString(bytes) : null;

    /// <summary>
    /// Reports the given home and counts how often it is asked for, which lets a test see whether
    /// the constructor waited.
    /// </summary>
    private sealed class MountCheckCounter(string home) : FileSystem
    {
        /// <summary>Number of checks whether the folder may still be mounted. There is one after each failed attempt to open it.</summary>
        public int MountChecks { get; private set; }

        public override string Home
        {
            get
            {
                MountChecks++;
                return home;
            }
        }
    }

    /// <summary>Its clock measures how long the folder is missing. Only the test advances it.</summary>
    private sealed class ManualClockFileSystem : FileSystem
    {
        public ManualClock Manual { get; } = new();

        /// <summary>
        /// Time measured through this clock stands still until Advance is called, so a slow test
        /// machine can't end a wait early.
        /// </summary>
        public override TimeProvider Clock => Manual;

        public override TimeSpan ShutdownRetryTime => TimeSpan.FromMinutes(1);
    }

    private sealed class ManualClock : TimeProvider
    {
        private long ticks;

        /// <summary>
        /// One unit of the timestamp is one tick of TimeSpan, so Advance can add ticks unconverted:
        /// 1.5 seconds are 15,000,000.
        /// </summary>
        public override long TimestampFrequency => TimeSpan.TicksPerSecond;

        /// <summary>
        /// The test advances the clock on its own thread while others may read it, hence the atomic
        /// access here and in Advance.
        /// </summary>
        public override long GetTimestamp() => Volatile.Read(ref ticks);

        public void Advance(double seconds) => Interlocked.Add(ref ticks, TimeSpan.FromSeconds(seconds).Ticks);
    }

    /// <summary>The first deletions fail, as if another program, such as a virus scanner, had the file open.</summary>
    private sealed class LockedFileSystem : FileSystem
    {
        private int remainingFailures = 3;

        public override void Delete(string path)
        {
            // The counter goes 3, 2, 1 through three failures, and the fourth call deletes the
            // file.
            if (remainingFailures-- > 0) throw new IOException("The file is used by another process.");
            base.Delete(path);
        }
    }

    /// <summary>A slow virus scanner locks each new file for half a second.</summary>
    private sealed class ScannedFileSystem : FileSystem
    {
        private long scanStart;

        public override void Flush(Stream stream)
        {
            base.Flush(stream);
            // Starts after the flush, so that the half second counts from the moment the file is
            // complete.
            scanStart = Stopwatch.GetTimestamp();
        }

        protected override void Rename(string from, string to)
        {
            if (Stopwatch.GetElapsedTime(scanStart).TotalSeconds < 0.5) throw new IOException("The file is used by another process.");
            base.Rename(from, to);
        }
    }

    /// <summary>Replacing a backup takes long.</summary>
    private sealed class SlowFileSystem : FileSystem
    {
        public override void Replace(string from, string to)
        {
            // Waits 50 ms on both sides of the replacement. Other threads can thus meet the old
            // backup while a new one is on its way, and the new one before the call has returned.
            var delay = to.EndsWith(".last", StringComparison.Ordinal) ? 50 : 0;
            Thread.Sleep(delay);
            base.Replace(from, to);
            Thread.Sleep(delay);
        }
    }

    /// <summary>Simulates a full disk: a write fails if the files in the folder would exceed <see cref="Size"/>, in bytes.</summary>
    private sealed class SmallFileSystem(string path) : FileSystem
    {
        /// <summary>
        /// Starts at 0, so the disk is full until a test sets it.
        /// </summary>
        public long Size { get; set; }

        /// <summary>
        /// Counts the files directly in the folder at the time of the call, including the lock file
        /// and half-finished ones, but not those in subfolders.
        /// </summary>
        public long Used => Directory.GetFiles(path).Sum(file => new FileInfo(file).Length);

        public override void Write(Stream stream, ReadOnlySpan<byte> bytes)
        {
            ThrowIfFull(bytes.Length);
            base.Write(stream, bytes);
        }

        public override void WriteMark(SafeFileHandle file, ReadOnlySpan<byte> mark)
        {
            // The mark needs room as well, so a full disk can already disturb the opening of the
            // folder.
            ThrowIfFull(mark.Length);
            base.WriteMark(file, mark);
        }

        private void ThrowIfFull(int length)
        {
            // The number becomes the exception's HResult, with the code for a full disk on the
            // system at hand. It needs the unchecked cast, since the constant is too large for an
            // int.
            if (Used + length > Size) throw new IOException("No space left on device", OperatingSystem.IsWindows() ? unchecked((int)0x80070070) : 28);
        }
    }
}
