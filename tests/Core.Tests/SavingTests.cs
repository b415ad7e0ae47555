/*
 * Checks how the state of game objects becomes text records and returns from them, using a save
 * kept in memory. A test plants or reads records in the serializer by id, while a Saver with the
 * same id links an object to its record. Adding an object with the default policies already loads
 * its record, so planted records must come before game.Add. SaveSystem.Save asks the registered
 * savers for their records and then writes them through the serializer, whose Times counts the
 * writes. Calls that save, load or change active objects mostly go through RunOnMainThread, and
 * failures are collected in game.Failures instead of reaching the test.
 */
using System.Numerics;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

public sealed class SavingTests : IDisposable
{
    /// <summary>
    /// Held by the test as well as by the game, so records can be planted before an object is added
    /// and inspected after it is gone.
    /// </summary>
    private readonly InMemorySaveSerializer serializer = new();
    private readonly TestGame game;
    /// <summary>
    /// Assigned inside the callback given to TestGame, which the compiler cannot follow, hence
    /// null!. Save_that_cannot_be_read_is_not_overwritten points it at the system of a second game.
    /// </summary>
    private SaveSystem saves = null!;

    public SavingTests()
    {
        // The callback must have run by the time the constructor of TestGame returns, because
        // saves is still null before that and is added right afterwards.
        game = new TestGame(game =>
        {
            saves = new SaveSystem();
            game.Services.Bind<ISaveSerializer>().From(serializer);
            game.Services.Bind(saves);
        });
        game.Add(saves);
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void Saved_members_are_restored_with_object()
    {
        // These values are hard to write as text: a fraction, a negative number, a comma with
        // quotes, a nested structure, an enum and a list. None equals the default of its member,
        // so a value that was not restored shows up below.
        var jail = new Jail
        {
            IsWon = true,
            Price = 1.5f,
            Count = -3,
            Title = "a, \"b\"",
            Place = new Vector2(1, 2.25f),
            Mood = Mood.Glad,
            Marks = [1, 2],
        };
        game.Add(new GameObject("Jail", jail, new Saver("beach/12")));
        game.RunOnMainThread(saves.Save);
        // Each value is stored as a string in "d", whatever its type. The vector and the list are
        // therefore JSON inside a string, Mood.Glad becomes its number 1, and 1.5 has a point.
        // Class and field names come from the Stored attributes, so Jail appears as BoardJail.
        Assert.Equal("""
            {"name":"Jail","version":"","active":true,"fields":[{"c":"BoardJail","f":"isWon","d":"True"},{"c":"BoardJail","f":"price","d":"1.5"},{"c":"BoardJail","f":"count","d":"-3"},{"c":"BoardJail","f":"title","d":"a, \"b\""},{"c":"BoardJail","f":"place","d":"{\"x\":1.0,\"y\":2.25}"},{"c":"BoardJail","f":"mood","d":"1"},{"c":"BoardJail","f":"marks","d":"[1,2]"}]}
            """, serializer.Save.GetSaveEntityData("beach/12"));
        // The id must be free before a second object may use it. Two living objects with one id
        // are reported as a failure.
        game.RunOnMainThread(jail.GameObject.DestroyNow);
        var again = new Jail();
        // No frame is stepped between this and the assertions, so the values must be there as soon
        // as the object is added.
        game.Add(new GameObject("Jail", again, new Saver("beach/12")));
        Assert.Equal((true, 1.5f, -3, "a, \"b\"", new Vector2(1, 2.25f), Mood.Glad),
            (again.IsWon, again.Price, again.Count, again.Title, again.Place, again.Mood));
        Assert.Equal([1, 2], again.Marks);
        game.ExpectNoFailures();
    }

    /// <summary>
    /// Ids and records alternate in one flat list. In the third case "a" comes twice: its last
    /// record "3" wins but stays at the first position, and the final "c" is dropped because no
    /// record follows it. A missing list, as in the second case, counts as empty.
    /// </summary>
    [Theory]
    [InlineData("""{"saveEntities":[]}""", """{"saveEntities":[]}""")]
    [InlineData("""{}""", """{"saveEntities":[]}""")]
    [InlineData("""{"saveEntities":["a","1","b","{\"d\":\"\\\\\"}","a","3","c"]}""", """{"saveEntities":["a","3","b","{\"d\":\"\\\\\"}"]}""")]
    public void Save_is_stored_as_list_of_ids_and_records(string text, string expected) =>
        Assert.Equal(expected, FieldJsonSerializer.Untyped.Serialize(FieldJsonSerializer.Untyped.Deserialize<Save>(text)));

    [Fact]
    public void Saver_with_SavedFields_saves_only_those()
    {
        var jail = new Jail { Count = 3 };
        // A field may be given by its C# name or by its stored name. Both lead to the stored name
        // in the record, and their order here is the order there.
        var saver = new Saver("a") { SavedFields = [new(jail, nameof(Jail.Count)), new(jail, "isWon")] };
        game.Add(new GameObject("Jail", jail, saver));
        Assert.Equal(
            """{"name":"Jail","version":"","active":true,"fields":[{"c":"BoardJail","f":"count","d":"3"},{"c":"BoardJail","f":"isWon","d":"False"}]}""",
            saver.Save());
        Assert.True(saver.ContainsField(jail, "count") && saver.ContainsField(jail, nameof(Jail.IsWon)));
        Assert.False(saver.ContainsField(jail, "price"));
        // An unknown name fails when the field is created, not later when the game saves.
        Assert.Throws<InvalidOperationException>(() => new SaveableField(jail, "colour"));
    }

    [Fact]
    public void Failing_object_keeps_its_record_and_others_are_saved()
    {
        var bad = new Jail { Count = 1 };
        var good = new Jail { Count = 1 };
        game.Add(new GameObject("Bad", bad, new FailingReceiver(), new Saver("bad")));
        game.Add(new GameObject("Good", good, new Saver("good")));
        game.RunOnMainThread(saves.Save);
        // The first save left 1 in both records. Now 1 means that a record was kept and 2 that it
        // was written again, which tells the two objects apart below.
        bad.Count = good.Count = 2;
        bad.GameObject.Get<FailingReceiver>().Fails = true;
        // A second save in the same frame must ask every saver again.
        game.RunOnMainThread(saves.Save);
        Assert.Contains("\"f\":\"count\",\"d\":\"1\"", serializer.Save.GetSaveEntityData("bad"));
        Assert.Contains("\"f\":\"count\",\"d\":\"2\"", serializer.Save.GetSaveEntityData("good"));
        // The second save reports one failure, and it names the object that caused it.
        Assert.Contains("Bad", Assert.Single(game.Failures));
    }

    [Fact]
    public void Unreadable_record_is_backed_up_and_valid_values_are_read()
    {
        // One value that is no number, one valid value, and one field that Jail does not have.
        // Each needs its own treatment: keep the current value, read it, and carry it along.
        const string OddRecord = """
            {"fields":[{"c":"BoardJail","f":"count","d":"many"},{"c":"BoardJail","f":"price","d":"1.5"},{"c":"BoardJail","f":"later","d":"7"}]}
            """;
        serializer.Save.SetSaveEntityData("torn", "{\"name\":");
        // The first backup name is already taken, so the new backup has to become
        // torn.unreadable-2 and leave this one alone. For "odd" no backup exists yet, so it gets
        // number 1.
        serializer.Save.SetSaveEntityData("torn.unreadable-1", "older");
        serializer.Save.SetSaveEntityData("odd", OddRecord);
        var odd = new Jail { Count = 4 };
        game.Add(new GameObject("Torn", new Jail(), new Saver("torn")));
        game.Add(new GameObject("Odd", odd, new Saver("odd")));
        // Count keeps its 4 because "many" cannot be read, while the price after it is still
        // loaded.
        Assert.Equal((4, 1.5f), (odd.Count, odd.Price));
        game.RunOnMainThread(saves.Save);
        Assert.Equal("{\"name\":", serializer.Save.GetSaveEntityData("torn.unreadable-2"));
        Assert.Equal(OddRecord, serializer.Save.GetSaveEntityData("odd.unreadable-1"));
        // The report must not quote the stored value.
        Assert.DoesNotContain(game.Failures, line => line.Contains("many"));
        Assert.Contains("\"Torn\"", serializer.Save.GetSaveEntityData("torn"));
        // Data of a newer version must still be there when the child returns to that version.
        Assert.Contains("{\"c\":\"BoardJail\",\"f\":\"later\",\"d\":\"7\"}", serializer.Save.GetSaveEntityData("odd"));
    }

    [Theory]
    [InlineData("-3", -3, 0)]
    [InlineData("\u22123", -3, -1.5f, "\u22121,5")]
    [InlineData("0", 0, 1e-7f, "1E-07")]
    public void Saved_numbers_are_read_in_any_number_format(
        string count, int expected, float expectedPrice, string price = "0")
    {
        serializer.Save.SetSaveEntityData("a",
            $$"""{"fields":[{"c":"BoardJail","f":"count","d":"{{count}}"},{"c":"BoardJail","f":"price","d":"{{price}}"}]}""");
        // Starting at 9 proves that a value was read. With the default 0, a count of "0" that was
        // ignored would go unnoticed.
        var jail = new Jail { Count = 9, Price = 9 };
        game.Add(new GameObject("Jail", jail, new Saver("a")));
        Assert.Equal((expected, expectedPrice), (jail.Count, jail.Price));
        game.ExpectNoFailures();
    }

    [Fact]
    public void Save_during_load_writes_no_half_loaded_state()
    {
        var (eager, second) = (new Jail { Count = 1 }, new Jail { Count = 2 });
        var callback = new LoadCallback();
        game.Add(new GameObject("Eager", eager, callback, new Saver("eager")));
        // With OnDisable, switching this object off is a second way to write its record, besides a
        // requested save.
        game.Add(new GameObject("Second", second, new Saver("second") { SavePolicy = SavePolicy.OnRequest | SavePolicy.OnDisable }));
        game.RunOnMainThread(saves.Save);
        (eager.Count, second.Count) = (0, 0);
        // Runs in the middle of loading, after both counts were set to 0. If either call wrote the
        // state of an object that is not loaded yet, a 0 would replace the good count in its
        // record.
        callback.Loaded = () =>
        {
            saves.Save();
            second.GameObject.Active = false;
        };
        game.RunOnMainThread(saves.Load);
        Assert.Equal((1, 2), (eager.Count, second.Count));
        // A save that was requested during loading runs afterwards.
        Assert.Equal(2, serializer.Times);
        Assert.Contains("\"f\":\"count\",\"d\":\"2\"", serializer.Save.GetSaveEntityData("second"));
        // Clearing the records during loading must not prevent later saves.
        callback.Loaded = saves.Records.Clear;
        // The callback empties the records while they are being loaded. The save after it makes
        // the third write and has to bring back the records of both objects.
        game.RunOnMainThread(saves.Load);
        game.RunOnMainThread(saves.Save);
        Assert.Equal(3, serializer.Times);
        Assert.Equal(2, serializer.Save.Entities.Count);
        game.ExpectNoFailures();
    }

    [Fact]
    public void Saver_saves_and_loads_on_events_of_its_policies()
    {
        var jail = new Jail();
        var saver = new Saver("a")
        {
            SavePolicy = SavePolicy.OnDisable | SavePolicy.OnDestroy,
            LoadPolicy = LoadPolicy.OnEnable,
            SaveActiveSelf = true,
        };
        game.Add(new GameObject("Jail", jail, saver));
        game.RunOnMainThread(saves.Save);
        Assert.False(serializer.Save.ContainsSaveEntity("a"));
        jail.Count = 5;
        game.RunOnMainThread(() => jail.GameObject.Active = false);
        Assert.Contains("\"active\":false", serializer.Save.GetSaveEntityData("a"));
        jail.Count = 6;
        // The record now says "active":false, and switching the object on loads it. Without
        // SaveActiveSelf only the fields matter, so the object can stay active while its count
        // returns from 6 to 5.
        saver.SaveActiveSelf = false;
        game.RunOnMainThread(() => jail.GameObject.Active = true);
        Assert.Equal(5, jail.Count);
        jail.Count = 7;
        // Destroy is followed by a step so that the removal is finished. The 7 was set after the
        // last load, so it can only reach the record through the policies for disabling or
        // destroying.
        game.RunOnMainThread(jail.GameObject.Destroy);
        game.Step();
        Assert.Contains("\"d\":\"7\"", serializer.Save.GetSaveEntityData("a"));
        Assert.False(saves.IsRegistered(saver));
        game.ExpectNoFailures();
    }

    [Fact]
    public void Inactive_object_is_inactive_again_after_loading()
    {
        // The object below is created active, so only this record can switch it off. Saving
        // afterwards must keep it as inactive.
        serializer.Save.SetSaveEntityData("a", """{"name":"Jail","active":false,"fields":[]}""");
        var jail = game.Add(new GameObject("Jail", new Jail(), new Saver("a") { SaveActiveSelf = true }, new FailingReceiver()));
        game.Step();
        Assert.False(jail.Active);
        game.RunOnMainThread(saves.Save);
        Assert.Contains("\"active\":false", serializer.Save.GetSaveEntityData("a"));
        game.ExpectNoFailures();
    }

    [Fact]
    public void Record_of_other_object_with_same_id_is_not_loaded()
    {
        // Both the name and the template differ from those of the coin. Loading this record would
        // also switch the coin off, which the test would notice.
        const string Record = """{"name":"Crown","active":false,"fields":[{"c":"Jail","f":"count","d":"3"}],"template":"items/crown"}""";
        serializer.Save.SetSaveEntityData("a", Record);
        var coin = game.Add(new GameObject("Coin", new Jail(), new Saver("a") { SaveActiveSelf = true, Template = "items/coin" }));
        game.Step();
        game.RunOnMainThread(saves.Save);
        // The foreign record moves to a backup name with its text unchanged, since the coin needs
        // the id for its own record.
        Assert.Equal((true, 0, Record), (coin.Active, coin.Get<Jail>().Count, serializer.Save.GetSaveEntityData("a.unreadable-1")));
    }

    /// <summary>
    /// Objects are recognised by their template, so renaming one in the map loses no progress.
    /// </summary>
    [Theory]
    [InlineData("""{"name":"Lucky","fields":[{"c":"BoardJail","f":"count","d":"3"}]}""", 3)]
    [InlineData("""{"name":"Crown","fields":[{"c":"BoardJail","f":"count","d":"3"}],"template":"items/coin"}""", 3)]
    [InlineData("""{"name":"Lucky","fields":[{"c":"BoardJail","f":"count","d":"3"}],"template":"items/crown"}""", 0)]
    public void Saved_object_is_recognised_by_template_after_renaming(string record, int count)
    {
        // The template decides if the record has one: the second case loads despite another name,
        // the third stays at 0 despite the same name. The first record has no template, and there
        // the equal name is enough.
        serializer.Save.SetSaveEntityData("a", record);
        var coin = game.Add(new GameObject("Lucky", new Jail(), new Saver("a") { Template = "items/coin" }));
        game.Step();
        game.RunOnMainThread(saves.Save);
        Assert.Equal(count, coin.Get<Jail>().Count);
        Assert.Contains("\"template\":\"items/coin\"", serializer.Save.GetSaveEntityData("a"));
    }

    /// <summary>Such an object has a fixed id, which no other object ever had.</summary>
    [Fact]
    public void Object_without_template_loads_save_after_renaming()
    {
        // Neither the record nor the saver has a template, so the different names must not prevent
        // loading.
        serializer.Save.SetSaveEntityData("a", """{"name":"Battle rules","fields":[{"c":"BoardJail","f":"count","d":"3"}]}""");
        var rules = game.Add(new GameObject("Battles", new Jail(), new Saver("a")));
        game.Step();
        Assert.Equal(3, rules.Get<Jail>().Count);
    }

    [Fact]
    public void Object_recreated_in_same_frame_takes_over_its_save_id()
    {
        var old = game.Add(new GameObject("Jail", new Jail(), new Saver("a")));
        // The order matters: the save comes after Destroy but in the same call, so it must still
        // catch the 5 of an object that is about to go.
        game.RunOnMainThread(() =>
        {
            old.Get<Jail>().Count = 5;
            old.Destroy();
            saves.Save();
        });
        Assert.Contains("\"d\":\"5\"", serializer.Save.GetSaveEntityData("a"));
        var made = game.Add(new GameObject("Jail", new Jail(), new Saver("a")));
        game.Step();
        // The new object has to start from the loaded 5 to reach the 6 expected below. A fresh one
        // would only reach 1.
        made.Get<Jail>().Count++;
        game.RunOnMainThread(saves.Save);
        Assert.Contains("\"d\":\"6\"", serializer.Save.GetSaveEntityData("a"));
        game.ExpectNoFailures();
        // Here the previous owner of the id is still alive, so this is a conflict and no takeover.
        game.Add(new GameObject("Thief", new Jail(), new Saver("a")));
        Assert.Contains("Thief", Assert.Single(game.Failures));
    }

    [Theory]
    [InlineData(AutoSavePolicy.OnApplicationPause)]
    [InlineData(AutoSavePolicy.OnApplicationQuit)]
    [InlineData(AutoSavePolicy.OnDestroy)]
    public void SaveSystem_saves_on_events_of_AutoSavePolicy(AutoSavePolicy policy)
    {
        saves.Settings.AutoSavePolicy = policy;
        game.Add(new GameObject("Jail", new Jail(), new Saver("a")));
        game.Game.SetSuspended(true);
        // Only the pause policy has saved by now. For the other two, the single write must come
        // from what follows.
        Assert.Equal(policy == AutoSavePolicy.OnApplicationPause ? 1 : 0, serializer.Times);
        game.Game.SetSuspended(false);
        if (policy == AutoSavePolicy.OnDestroy) game.RunOnMainThread(saves.GameObject.DestroyNow);
        game.Game.Dispose();
        // Exactly one write in each case: quitting must not save again after the pause or the
        // destruction has done so.
        Assert.Equal(1, serializer.Times);
        Assert.True(serializer.Save.ContainsSaveEntity("a"));
    }

    [Fact]
    public void Save_that_cannot_be_read_is_not_overwritten()
    {
        using var other = new TestGame(game =>
        {
            // From here on, the field means the system of this second game. The first game keeps
            // its own.
            saves = new SaveSystem();
            game.Services.Bind<ISaveSerializer>().From(new InMemorySaveSerializer { Fails = true });
            game.Services.Bind(saves);
        });
        other.Add(saves);
        other.RunOnMainThread(saves.Save);
        // Nothing may be written after a failed read, or an empty save would replace progress that
        // might still be recovered.
        Assert.Equal(0, ((InMemorySaveSerializer)other.Game.Services.Get<ISaveSerializer>()).Times);
        Assert.Single(other.Failures);
    }

    /// <summary>
    /// Records hold the number of a mood, so the order of the members is part of the stored form.
    /// </summary>
    private enum Mood
    {
        Calm,
        Glad,
    }

    /// <summary>
    /// The names in the attributes are those in the records. Members may be renamed freely as long
    /// as these names stay, and the expected texts above list the fields in the order of
    /// declaration.
    /// </summary>
    [Stored("BoardJail")]
    private sealed class Jail : Component
    {
        [Stored("isWon")] public bool IsWon { get; set; }
        [Stored("price")] public float Price { get; set; }
        [Stored("count")] public int Count { get; set; }
        [Stored("title")] public string? Title { get; set; }
        [Stored("place")] public Vector2 Place { get; set; }
        [Stored("mood")] public Mood Mood { get; set; }
        [Stored("marks")] public List<int> Marks { get; set; } = [];
    }

    private sealed class FailingReceiver : Component, ISaveCallbackReceiver
    {
        /// <summary>
        /// False at first, so the receiver does no harm until a test sets it.
        /// </summary>
        public bool Fails { get; set; }

        public void OnBeforeSave()
        {
            if (Fails) throw new InvalidOperationException("Not now.");
        }

        public void OnAfterLoad()
        {
        }
    }

    private sealed class LoadCallback : Component, ISaveCallbackReceiver
    {
        /// <summary>
        /// May stay null, and then loading has no side effect.
        /// </summary>
        public Action? Loaded { get; set; }

        public void OnAfterLoad() => Loaded?.Invoke();
    }
}
