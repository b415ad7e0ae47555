/*
 * Damages valid JSON texts with TextFuzzer and lets several readers work through them in parallel.
 * ReadAll gives each reader its own folder and fuzzer, while the log and the list of its messages
 * are shared. A round writes a damaged file, reads it, stores something new and then lets
 * ExpectCopy check that nothing was lost. The test of save records needs no files and runs a
 * separate game for each reader.
 */
using System.Collections.Concurrent;
using System.Text;
using Newtonsoft.Json.Linq;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>
/// Reads ten thousand damaged files of each kind. Each reader must return what is readable or report a clear error, and must not lose the
/// file.
/// </summary>
public sealed class DamagedFileTests : IDisposable
{
    /// <summary>
    /// Eight readers with 1,250 texts each make the ten thousand.
    /// </summary>
    private const int Readers = 8;
    private const int TextsForEach = 1_250;

    /// <summary>
    /// Each entry of dataKeys names the value at the same index of dataValues. Event properties are
    /// written as name;type;value, so "c;int;7" is the number 7 under c. The tests search the log
    /// for Ada.
    /// </summary>
    private const string Storage = """
        {"dataKeys":["name","amplitudeQueue","Save"],"dataValues":[{"$type":"StringWrapper","wrapped":"Ada; \"the\" first"},
        {"$type":"AmplitudeWebUnsentEventStorer.State","unsentEvents":[{"eventType":"start","date":1700000000000,"generalUserProperties":{"platform":"linux"},
        "eventProperties":["a;string;b","c;int;7"],"userProperties":["d;bool;True","e;double;1.5"]}]},
        {"$type":"Save","saveEntities":["beach/1","{\"name\":\"Jail\"}","beach/2","{}"]}]}
        """;

    private const string Record = """
        {"name":"Jail","version":"","active":true,"fields":[{"c":"Jail","f":"isWon","d":"True"},{"c":"Jail","f":"price","d":"1.5"},{"c":"Jail","f":"marks","d":"[1,2]"}]}
        """;

    /// <summary>Uses a RAM disk if there is one: tens of thousands of files take a minute on a real disk.</summary>
    private readonly string path = Directory.Exists("/dev/shm")
        ? Directory.CreateDirectory($"/dev/shm/pawnhollow-{Guid.NewGuid()}").FullName
        : Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    /// <summary>
    /// All readers log at the same time, so the list must accept additions from several threads.
    /// </summary>
    private readonly ConcurrentQueue<string> lines = [];
    private readonly Log log = new();

    public DamagedFileTests() => log.Written += entry => lines.Enqueue(entry.Message);

    public void Dispose() => Directory.Delete(path, true);

    [Fact]
    public void Damaged_storage_is_read_or_backed_up_and_saves_again()
    {
        var json = new FieldJsonSerializer(new StoredTypes().Add<UnsentEvents>().Add<Save>());
        ReadAll((fuzzer, folder) =>
        {
            var text = fuzzer.Mutate(Storage);
            var bytes = Encoding.UTF8.GetBytes(text);
            // Rounds reuse one file name, so the file that the previous round saved is removed
            // first.
            folder.Delete("app.json");
            folder.Write("app.json", bytes);
            var storage = new AppDataStorage("app", new ObjectFileStorer(json, folder, "app.json", log), log);
            // Load may refuse the file with this exception, but the storage must remain usable for
            // all the calls that follow.
            Try<UnreadableDataException>(storage.Load);
            _ = storage.GetOrCreateSafe<Save>("Save");
            _ = new AmplitudeWebUnsentEventStorer(storage).GetUnsentEvents();
            storage.SetString("new", "play");
            storage.Save();
            storage.Load();
            Assert.Equal("play", storage.GetString("new"));
            // Checked last, so the copy must also have survived the save and the second load.
            ExpectCopy(folder, "app.json", text, bytes);
        });
        // ReadAll returns only when all readers have finished, so the messages are complete here.
        Assert.DoesNotContain(lines, line => line.Contains("Ada"));
    }

    [Fact]
    public void Damaged_preferences_are_read_or_backed_up_and_save_again() => ReadAll((fuzzer, folder) =>
    {
        var text = fuzzer.Mutate("""{"language":"fi","AppKEYS_DATA":"a+b","Appa":"1"}""");
        var bytes = Encoding.UTF8.GetBytes(text);
        folder.Delete("preferences.json");
        folder.Write("preferences.json", bytes);
        var preferences = new Preferences(folder, log);
        // If the first entry and the comma after it are intact, the damage lies further on and the
        // language must still be found. For {"language":"fi","AppKE, for example, the reader has
        // to recover what stands before the break.
        if (text.StartsWith("""{"language":"fi",""", StringComparison.Ordinal)) Assert.NotNull(preferences.Find("language"));
        var storage = new DataPersistence(preferences, "App");
        storage.SetString("c", "2");
        // Read through new objects, so the value must come from the folder and not from the memory
        // of the first storage.
        Assert.Equal("2", new DataPersistence(new Preferences(folder, log), "App").GetString("c"));
        ExpectCopy(folder, "preferences.json", text, bytes);
    });

    [Fact]
    public void Damaged_save_records_do_not_prevent_saving() => Parallel.For(0, Readers, reader =>
    {
        var json = new JsonTextSerializer(new StoredTypes(), log);
        // Each reader has a game of its own, so its main thread, saver and Jail are not shared.
        using var game = new TestGame(game =>
        {
            game.Services.Bind<ISaveSerializer>().From(new InMemorySaveSerializer());
            game.Services.Bind<SaveSystem>();
        });
        var saver = new Saver("beach/1");
        var jail = new Jail();
        game.Add(game.Game.Services.Get<SaveSystem>());
        game.Add(new GameObject("Jail", jail, saver));
        var fuzzer = new TextFuzzer(reader);
        for (var i = 0; i < TextsForEach; i++)
        {
            // One Jail takes all the records of its reader, so each load starts from what the
            // damaged one before it left. Marks must not become null, and saving must still write
            // the fields.
            game.RunOnMainThread(() => Try<UnreadableDataException>(() => saver.Load(fuzzer.Mutate(Record))));
            Assert.NotNull(jail.Marks);
            Assert.Contains("\"isWon\"", saver.Save());
            Try<UnreadableDataException>(() => FieldJsonSerializer.Untyped.Deserialize<Save>(fuzzer.Mutate("""{"saveEntities":["a","1","b","2"]}""")));
            Try<UnreadableDataException>(() => json.Deserialize<Jail>(fuzzer.Mutate("""{"IsWon":true,"Price":1.5}""")));
        }
    });

    private void ReadAll(Action<TextFuzzer, DataFolder> read) => Parallel.For(0, Readers, reader =>
    {
        // Folders named 0 to 7 keep the readers apart, although they all use the same file names.
        using var folder = new DataFolder(Path.Combine(path, $"{reader}"), log, new UnflushedFileSystem());
        var fuzzer = new TextFuzzer(reader);
        for (var i = 0; i < TextsForEach; i++) read(fuzzer, folder);
    });

    /// <summary>A reader that could not read the whole file must have kept a copy of it.</summary>
    private static void ExpectCopy(DataFolder folder, string name, string text, byte[] bytes)
    {
        name += ".unreadable-1";
        // The copy is deleted after the comparison. It would otherwise remain for the next round,
        // which expects its own copy under the same number.
        if (folder.Read(name) is { } copy)
        {
            Assert.Equal(bytes, copy);
            folder.Delete(name);
        }
        else
        {
            // Without a copy, the file must have been empty or valid JSON, for then the reader had
            // no cause to keep one.
            Assert.True(bytes.Length == 0 || IsJson(text), $"Nothing is left of {text}");
        }
    }

    private static bool IsJson(string text)
    {
        try
        {
            // Parse throws for incomplete text and for anything after the first value, and gives a
            // token even for the text null.
            return JToken.Parse(text) is not null;
        }
        catch (Newtonsoft.Json.JsonException)
        {
            return false;
        }
    }

    /// <summary>
    /// Lets only T and its subclasses pass. Other exceptions leave the parallel loop and fail the
    /// test.
    /// </summary>
    private static void Try<T>(Action read) where T : Exception
    {
        try
        {
            read();
        }
        catch (T)
        {
        }
    }

    [Stored("Jail")]
    private sealed class Jail : Component
    {
        [Stored("isWon")] public bool IsWon { get; set; }
        [Stored("price")] public float Price { get; set; }
        [Stored("marks")] public List<int> Marks { get; set; } = [];
    }

    /// <summary>Skips the flush, because these files need not survive a power failure.</summary>
    private sealed class UnflushedFileSystem : FileSystem
    {
        public override void Flush(Stream stream)
        {
        }

        /// <summary>
        /// Overwrites the target, which repeated saves under one name depend on.
        /// </summary>
        public override void Replace(string from, string to) => File.Move(from, to, true);
    }
}
