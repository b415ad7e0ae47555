using System.Diagnostics;
using Pawnhollow.Core;

namespace Pawnhollow.Benchmarks;

/// <summary>Cost of saving and loading a profile.</summary>
public static class CoreBenchmarks
{
    private const int Entities = 2000;

    [Measured("Saving and loading a profile with 2,000 saved objects, without the disk's flush", 50)]
    public static double SaveAndLoad()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        var log = new Log();
        using var data = new DataFolder(folder, log, new NoFlushFileSystem());
        // Warm up first, so that JIT compilation is not measured.
        for (var i = 0; i < 10; i++) _ = Measure(data, log);
        var result = Measure(data, log);
        data.Dispose();
        Directory.Delete(folder, true);
        return result;
    }

    /// <summary>Measures the time to save the objects of a world to a file and to load them into new objects.</summary>
    private static double Measure(DataFolder data, Log log)
    {
        var storage = Storage(data, log);
        using var before = World(storage, out var saves);
        // Collect the garbage of earlier runs now, not during the measurement.
        GC.Collect();
        var watch = Stopwatch.StartNew();
        before.Game.InMainThread(saves.Save);
        storage.Save();
        watch.Stop();

        storage = Storage(data, log);
        using var after = World(storage, out saves);
        GC.Collect();
        watch.Start();
        storage.Load();
        after.Game.InMainThread(saves.Load);
        return watch.Elapsed.TotalMilliseconds;
    }

    private static FileBaseDataStorage Storage(DataFolder data, Log log) =>
        new(new ObjectFileStorer(new FieldJsonSerializer(new StoredTypes().Add<Save>()), data, "data/profile_1.json", log), log);

    private static BenchmarkGame World(IFullDataStorage storage, out SaveSystem saves)
    {
        var system = new SaveSystem();
        var game = new BenchmarkGame(game =>
        {
            game.Services.Bind(system);
            game.Services.Bind<ISaveSerializer>().From(new Profile(storage));
        });
        game.Game.InMainThread(() =>
        {
            game.Game.Scenes.PersistentScene.Add(new GameObject("Saves", system));
            for (var i = 0; i < Entities; i++)
                game.Game.Scenes.PersistentScene.Add(new GameObject("Chest", new Chest { Price = i }, new Saver($"beach/{i}")));
        });
        saves = system;
        return game;
    }

    private sealed class Profile(IFullDataStorage storage) : ISaveSerializer
    {
        public void Serialize(Save save) => storage.Set("Save", save);

        public Save Deserialize() => storage.HasKey("Save") ? storage.Get<Save>("Save")! : new Save();
    }

    [Stored("Chest")]
    private sealed class Chest : Component
    {
        [Stored("open")] public bool Open { get; set; }
        [Stored("price")] public int Price { get; set; }
        [Stored("place")] public System.Numerics.Vector2 Place { get; set; }
    }

    private sealed class NoFlushFileSystem : FileSystem
    {
        public override void Flush(Stream stream)
        {
        }

        public override void Replace(string from, string to) => File.Move(from, to, true);
    }
}
