/*
 * Breaks valid JSON texts at random and passes them to the readers of storages, save records and
 * preferences. Each round then goes on to use the reader, because a damaged file must not stop the
 * game from storing new data. Try accepts the one exception type that a reader may throw, and
 * anything else fails the test. The constructor opens one DataFolder over a temporary directory
 * and collects the log messages, which the storage test searches for private content.
 */
using System.Text;
using Newtonsoft.Json.Linq;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>Whatever a file holds, its reader ends with what could be read or with a clear error, and the file is not lost.</summary>
public sealed class BrokenTextTests : IDisposable
{
    private static readonly int Texts = LongRun.IsWanted ? 10_000 : 1_000;

    /// <summary>
    /// Keys and values are two parallel lists, so a value belongs to the key at the same index. The
    /// saveEntities list alternates between an ID and the record of that entity. The name Ada is
    /// there to be searched for in the log.
    /// </summary>
    private const string Storage = """
        {"dataKeys":["name","amplitudeQueue","Save"],"dataValues":[{"$type":"StringWrapper","wrapped":"Ada; \"the\" first"},
        {"$type":"AmplitudeWebUnsentEventStorer.State","unsentEvents":[{"eventType":"start","date":1700000000000,"generalUserProperties":{"platform":"linux"},
        "eventProperties":["a;string;b","c;int;7"],"userProperties":["d;bool;True","e;double;1.5"]}]},
        {"$type":"Save","saveEntities":["beach/1","{\"name\":\"Jail\"}","beach/2","{}"]}]}
        """;

    /// <summary>
    /// In each field, c is the stored name of the component, f that of its member and d the value
    /// as text. The names match the Stored attributes of Jail below.
    /// </summary>
    private const string Record = """
        {"name":"Jail","version":"","active":true,"fields":[{"c":"Jail","f":"isWon","d":"True"},{"c":"Jail","f":"price","d":"1.5"},{"c":"Jail","f":"marks","d":"[1,2]"}]}
        """;

    private readonly string path = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly List<string> lines = [];
    private readonly Log log = new();
    private readonly DataFolder folder;

    public BrokenTextTests()
    {
        // Subscribed before the folder is created, so that messages from opening it are collected
        // too.
        log.Written += entry => lines.Add(entry.Message);
        folder = new DataFolder(path, log, new HastyDisk());
    }

    public void Dispose()
    {
        // The folder has to let go of its files before the directory can be deleted.
        folder.Dispose();
        Directory.Delete(path, true);
    }

    [Fact]
    public void Storages()
    {
        var types = new StoredTypes().Add<UnsentEvents>().Add<Save>();
        var json = new FieldJsonSerializer(types);
        var texts = new BrokenTexts(1);
        for (var i = 0; i < Texts; i++)
        {
            var text = texts.Break(Storage);
            var bytes = Encoding.UTF8.GetBytes(text);
            // Each round has its own file name, so a copy found later must stem from this round.
            // The remainder spreads the files over a hundred directories: round 234 writes
            // 34/234.json.
            var name = $"{i % 100}/{i}.json";
            File.WriteAllBytes(Place(name), bytes);
            var storage = new FileBaseDataStorage(new ObjectFileStorer(json, folder, name, log), log);
            Try<UnreadableDataException>(storage.Load);
            // These calls must get by with whatever Load managed to read, even if it threw.
            _ = storage.GetOrCreateSafe<Save>("Save");
            _ = new AmplitudeWebUnsentEventStorer(storage).GetUnsentEvents();
            // The storage must work again after the damage: a new value is saved, read back from
            // the file and compared.
            storage.SetString("new", "play");
            storage.Save();
            storage.Load();
            Assert.Equal("play", storage.GetString("new"));
            // A reader that gave up on part of the file keeps a copy, which must equal the damaged
            // bytes exactly. Having no copy is right only if the file was empty or still valid
            // JSON.
            var copy = Path.Combine(path, name + ".unreadable-1");
            if (File.Exists(copy)) Assert.Equal(bytes, File.ReadAllBytes(copy));
            else Assert.True(bytes.Length == 0 || IsJson(text), $"Nothing is left of {text}");
        }
        // Messages about damaged files must not quote their content, since it can hold a player's
        // name.
        Assert.DoesNotContain(lines, line => line.Contains("Ada"));
    }

    [Fact]
    public void SavesAndTheirRecords()
    {
        using var game = new TestGame(game =>
        {
            game.Services.Bind<ISaveSerializer>().To<SaveDebugSerializer>().With("save.json");
            game.Services.Bind<SaveSystem>();
        });
        var saver = new Saver("beach/1");
        var jail = new Jail();
        game.Add(game.Game.Services.Get<SaveSystem>());
        game.Add(new Thing("Jail", jail, saver));
        var texts = new BrokenTexts(2);
        for (var i = 0; i < Texts; i++)
        {
            // The same Jail is loaded in all rounds, so a half-read record must not leave it in a
            // state that spoils the next load or save.
            game.Do(() => Try<UnreadableDataException>(() => saver.Load(texts.Break(Record))));
            Assert.NotNull(jail.Marks);
            Assert.Contains("\"isWon\"", saver.Save());
            Try<UnreadableDataException>(() => FieldJsonSerializer.Plain.Deserialize<Save>(texts.Break("""{"saveEntities":["a","1","b","2"]}""")));
            Try<UnreadableDataException>(() => new JsonTextSerializer(new StoredTypes(), log).Deserialize<Jail>(texts.Break("""{"IsWon":true,"Price":1.5}""")));
        }
    }

    [Fact]
    public void PreferencesAndFactsOfTheBuild()
    {
        var texts = new BrokenTexts(3);
        for (var i = 0; i < Texts; i++)
        {
            var text = texts.Break("""{"language":"fi","AppKEYS_DATA":"a+b","Appa":"1"}""");
            folder.Write("preferences.json", Encoding.UTF8.GetBytes(text));
            var preferences = new Preferences(folder, log);
            // The damage may have removed the language entry, and Get must return something other
            // than null even then.
            Assert.NotNull(preferences.Get("language"));
            var storage = new DataPersistence(preferences, "App");
            storage.SetString("c", "2");
            // A new Preferences object on the same folder finds the value, so SetString has to
            // pass it on without a separate call to save.
            Assert.Equal("2", new DataPersistence(new Preferences(folder, log), "App").GetString("c"));
        }
    }

    private string Place(string name)
    {
        var place = Path.Combine(path, name);
        Directory.CreateDirectory(Path.GetDirectoryName(place)!);
        return place;
    }

    private static bool IsJson(string text)
    {
        // Json.NET also rejects text that follows a complete value. The text null parses to a
        // token that is not a null reference, so it counts as JSON.
        try
        {
            return JToken.Parse(text) is not null;
        }
        catch (Newtonsoft.Json.JsonException)
        {
            return false;
        }
    }

    /// <summary>
    /// Catches T and its subclasses only. Any other exception, such as a NullReferenceException
    /// from a reader, reaches xUnit and fails the test.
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

    /// <summary>Ten thousand files need not survive a pulled plug.</summary>
    private sealed class HastyDisk : Disk
    {
        public override void Flush(Stream stream)
        {
        }
    }
}
