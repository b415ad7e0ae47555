using Pawnhollow.Core;

namespace Pawnhollow.Tests;

public sealed class DataStorageManagerTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly TestGame game;
    private AppDataStorage app = null!;

    public DataStorageManagerTests() => game = new TestGame(folder, game =>
    {
        app = Storage(game, "app");
        game.Services.Bind<IAppDataStorage>().From(app);
        new DataStorageManagerInstaller(new() { PersistOnUnloadedScenes = ["Board"], PersistOnFocusLost = false }).Install(game.Services);
    });

    private DataStorageManager Manager => game.Game.Services.Get<DataStorageManager>();

    public void Dispose()
    {
        game.Dispose();
        Directory.Delete(folder, true);
    }

    [Fact]
    public void Change_is_written_to_disk_within_two_seconds()
    {
        game.RunOnMainThread(() => app.SetString("crowns", "3"));
        for (var i = 0; i < 20; i++)
        {
            // Continuous changes must not delay the write.
            game.RunOnMainThread(() => app.SetString("steps", $"{i}"));
            game.Wait(0.1);
        }
        Assert.True(game.Game.Data.Flush());
        Assert.Contains("\"3\"", File.ReadAllText(Path.Combine(folder, "data/app.json")));
        game.ExpectNoFailures();
    }

    [Theory]
    [InlineData("pause", true)]
    [InlineData("focus lost", false)]
    [InlineData("Board unloaded", true)]
    [InlineData("removed", true)]
    [InlineData("changed while away", true)]
    public void Storage_is_written_at_once_on_events_chosen_in_settings(string moment, bool expected)
    {
        if (moment == "changed while away") game.Game.SetSuspended(true);
        var scene = game.Load(new Board(), new SceneLoadOptions { Additive = true });
        game.RunOnMainThread(() => app.SetString("crowns", "3"));
        game.RunOnMainThread(() =>
        {
            if (moment == "pause") game.Game.SetSuspended(true);
            if (moment == "focus lost") game.Game.SetFocused(false);
            if (moment == "Board unloaded") game.Game.Scenes.Unload(scene);
            if (moment == "removed") Manager.Remove("app");
        });
        Assert.Equal(expected, game.Game.Data.Read("data/app.json") is not null);
    }

    [Fact]
    public void Failed_storage_is_retried_and_others_are_written()
    {
        var second = Storage(game.Game, "second");
        app.CheckConsistency = (_, _) => throw new InvalidOperationException("no");
        game.RunOnMainThread(() =>
        {
            Manager.Add(second);
            app.SetString("a", "1");
            second.SetString("a", "1");
            Manager.PersistChanges();
        });
        Assert.Equal((true, false), (Manager.IsDirty("app"), Manager.IsDirty("second")));
        game.Wait(5);
        Assert.Single(game.Failures);
        app.CheckConsistency = null;
        game.Wait(1.1);
        Assert.False(Manager.IsDirty("app"));
    }

    [Fact]
    public void Disabled_storage_keeps_changes_until_it_is_enabled()
    {
        List<StorageNotice> written = [];
        Manager.DataModelPersisted += written.Add;
        game.RunOnMainThread(() =>
        {
            Manager.SetEnabled("app", false);
            app.SetString("a", "1");
            Manager.PersistChanges();
        });
        Assert.Empty(written);
        Manager.SetEnabled("app", true);
        game.RunOnMainThread(Manager.PersistChanges);
        Assert.Equal([new StorageNotice("app", app)], written);
    }

    [Fact]
    public void Storage_is_added_and_removed_with_its_container()
    {
        var profile = Storage(game.Game, "profile_1");
        var container = new Container(game.Game.Services);
        container.Bind<DataStorageManagerAdderAndRemover>().With(profile);
        game.RunOnMainThread(container.Start);
        Assert.Throws<ArgumentException>(() => Manager.Add(Storage(game.Game, "profile_1")));
        Assert.Same(profile, Manager.Get("profile_1"));
        game.RunOnMainThread(() => profile.SetString("name", "x"));
        game.RunOnMainThread(container.Dispose);
        Assert.False(Manager.Contains("profile_1"));
        var again = Storage(game.Game, "profile_1");
        again.Load();
        Assert.Equal("x", again.GetString("name"));
    }

    [Theory]
    [InlineData(2, true)]
    [InlineData(1000, false)]
    public void Locked_file_is_never_overwritten_before_it_was_read(int failures, bool expected)
    {
        var file = new LockedFile { Failures = failures };
        var storage = new AppDataStorage("held", file, game.Game.Log);
        using var other = new TestGame(game =>
        {
            game.Services.Bind<IAppDataStorage>().From(storage);
            new DataStorageManagerInstaller(new() { LoadTimeout = expected ? 60 : 0.5 }).Install(game.Services);
        });
        other.RunOnMainThread(() => storage.SetString("a", "1"));
        other.Wait(2);
        Assert.Equal((expected, expected ? 0 : 1), (file.IsWritten, other.Failures.Count()));
    }

    [Fact]
    public void Unreadable_file_is_not_overwritten_and_its_backup_is_used()
    {
        game.RunOnMainThread(() => app.SetString("crowns", "3"));
        game.Dispose();
        var file = Path.Combine(folder, "data/app.json");
        using (var stream = File.OpenWrite(file)) stream.SetLength(1L << 31);
        AppDataStorage storage = null!;
        using (var again = new TestGame(folder, game =>
        {
            storage = Storage(game, "app");
            game.Services.Bind<IAppDataStorage>().From(storage);
            new DataStorageManagerInstaller(new() { LoadTimeout = 0 }).Install(game.Services);
        }))
        {
            Assert.Equal("3", storage.GetString("crowns"));
            again.RunOnMainThread(() => storage.SetString("crowns", "4"));
            again.Wait(2);
            Assert.True(again.Game.Data.Flush());
            Assert.False(again.Game.Data.IsPersistent);
        }
        Assert.Equal(1L << 31, new FileInfo(file).Length);
    }

    /// <summary>
    /// Either the file is unreadable and its backup intact, or the file is missing and the backup unreadable. If saving stopped then, the
    /// child would lose the progress of every later session.
    /// </summary>
    [Theory]
    [InlineData("app.json", "3")]
    [InlineData("app.json.last", "")]
    public void Saving_continues_after_damaged_sector(string damaged, string left)
    {
        var log = game.Game.Log;
        using (var folder = new DataFolder(Path.Combine(this.folder, "other"), log)) SaveCrowns(folder, "3");
        if (left.Length == 0) File.Delete(Path.Combine(folder, "other", "app.json"));
        using (var folder = new DataFolder(Path.Combine(this.folder, "other"), log, new DamagedSector(damaged))) SaveCrowns(folder, "4", before: left);
        using (var folder = new DataFolder(Path.Combine(this.folder, "other"), log)) SaveCrowns(folder, "5", before: "4");

        void SaveCrowns(DataFolder folder, string crowns, string before = "")
        {
            var storage = new AppDataStorage("other", new ObjectFileStorer(FieldJsonSerializer.Untyped, folder, "app.json", log), log);
            Manager.AddOrSkip(storage);
            Assert.Equal(before, storage.GetString("crowns"));
            storage.SetString("crowns", crowns);
            Manager.Remove(storage);
            Assert.True(folder.Flush());
            Assert.True(folder.IsPersistent);
        }
    }

    /// <summary>A change during the exit is written at once, so that it can still be uploaded before the game ends.</summary>
    [Fact]
    public void Change_made_on_quit_is_written_before_exit()
    {
        var (manager, isLate) = (Manager, true);
        game.Game.Quitting += () =>
        {
            app.SetString("last", "word");
            isLate = manager.IsDirty("app");
        };
        game.Dispose();
        Assert.False(isLate);
        Assert.Contains("word", File.ReadAllText(Path.Combine(folder, "data/app.json")));
    }

    private static AppDataStorage Storage(Game game, string id) =>
        new(id, new ObjectFileStorer(FieldJsonSerializer.Untyped, game.Data, $"data/{id}.json", game.Log), game.Log);

    /// <summary>A disk that can't read a file until it is written again.</summary>
    private sealed class DamagedSector(string name) : FileSystem
    {
        private bool isReplaced;

        public override void Read(Stream stream, Span<byte> bytes)
        {
            if (!isReplaced && Path.GetFileName(((FileStream)stream).Name) == name)
                throw new IOException("Input/output error", OperatingSystem.IsWindows() ? unchecked((int)0x80070017) : 5);
            base.Read(stream, bytes);
        }

        public override void Replace(string from, string to)
        {
            isReplaced |= Path.GetFileName(to) == name;
            base.Replace(from, to);
        }
    }

    private sealed class LockedFile : IObjectFileStorer
    {
        public int Failures { get; set; }

        public bool IsWritten { get; private set; }

        public T LoadObject<T>() => Failures-- > 0 ? throw new IOException("in use") : Activator.CreateInstance<T>();

        public void SaveObject<T>(T value, Action<string>? written = null) => IsWritten = true;

        public void SaveObjectSoon<T>(T value, Action<string>? written = null) => IsWritten = true;

        public void CheckType(object value)
        {
        }
    }

    private sealed class Board : SceneTemplate
    {
        public override void Build(Scene scene)
        {
        }
    }
}
