/*
 * Exercises the list of profiles in memory and together with its stored form. xUnit creates a new
 * instance for each test, so each starts with the same two children and an empty temporary folder,
 * which Dispose deletes. The storage tests write list.json by hand, let OpenList load it in a
 * TestGame on that folder, and then examine the list, the file or both. Where a test saves, it
 * reads the file after that game has been disposed.
 */
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>The list of profiles: invalid changes, notifications and storage.</summary>
public sealed class ProfileManagerTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly ProfileManager children = new(2) { new Profile("1", "Mia"), new Profile("2", "Oskar") };

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void ProfileManager_rejects_invalid_changes()
    {
        children.Current = children.Get("1")!;
        // The braces must reach the messages unchanged. A message that used the id as part of a
        // format string would lose them or throw.
        var stranger = new Profile("3 {0}", "Liv");
        Refuses("Profile(3 {0}) would provoke an excess of capacity", () => children.Add(stranger));
        Refuses("Profile(3 {0}) has not been added", () => children.Remove(stranger));
        Refuses("Profile(3 {0}) not added", () => children.Update(stranger));
        Refuses("Profile(3 {0}) not added", () => children.Current = stranger);
        // Frees a place, so that the next refusal comes from the repeated id and not from the
        // capacity of 2.
        children.Remove(children.Get("2")!);
        Refuses("Profile(1) has already been added", () => children.Add(new Profile("1", "Somebody")));
        Assert.Equal(("1", "Mia"), (children.Single().Id, children.Current!.Nickname));

        static void Refuses(string message, Action action) => Assert.Equal(message, Assert.Throws<ProfileException>(action).Message);
    }

    [Fact]
    public void ProfileManager_notifies_subscribers_once_after_each_change()
    {
        var events = new List<string>();
        children.Selected += child => events.Add($"{child.Nickname} plays");
        children.Removed += child => events.Add($"{child.Nickname} is gone");
        // A new subscriber gets the state at once, here both names and no current id.
        using (children.Subscribe(state => events.Add($"{string.Join(" ", state.Profiles.Select(child => child.Nickname))}, {state.Current}")))
        {
            children.Current = children.Get("2")!;
            children.Current = children.Get("2")!;
            // The state keeps the id 2 after Oskar has gone, hence the last entry "Mia, 2", while
            // Current finds no profile for it and is null.
            children.Remove(children.Get("2")!);
            Assert.Null(children.Current);
        }
        // The subscription has ended, and Clear does not raise Removed for Mia, so the expected
        // events end before this call.
        children.Clear();
        Assert.Equal(["Mia Oskar, ", "Oskar plays", "Mia Oskar, 2", "Oskar is gone", "Mia, 2"], events);
        events.Clear();
        // A second subscription of the same handler has no effect, and disposing it ends the first.
        Action<ProfileManagerState> count = state => events.Add($"{state.Profiles.Count}");
        children.Subscribe(count);
        children.Subscribe(count).Dispose();
        children.Add(new Profile("4", "Liv"));
        // The single entry is the immediate call of the first subscription on the cleared list.
        // Liv's arrival adds no "1".
        Assert.Equal(["0"], events);
    }

    [Fact]
    public void Stored_profiles_keep_data_of_newer_versions()
    {
        const string Stored =
            """{"profiles":[{"id":"7","nickname":"Liv","data":[{"$type":"Hat","size":3},{"$type":"Class","name":"2b"}]}],"current":"7","capacity":0}""";
        // Cuts the opening brace off Stored, so that the type and the stored fields form one
        // object.
        File.WriteAllText(Path.Combine(folder, "list.json"),
            $$"""{"dataKeys":["profileManagerState"],"dataValues":[{"$type":"ProfileManagerState",{{Stored[1..]}}]}""");
        using (var game = new TestGame(folder))
        {
            var storage = OpenList(game, out var list);
            // OpenList does not register Hat, so only one of the two metadata entries is visible.
            // The stored capacity of 0 does not keep Liv out.
            Assert.Equal(("Liv", "2b"), (list.Current!.Nickname, ((Class)list.Current.Metadata.Single()).Name));
            list.Current.Nickname = "Liva";
            list.Update(list.Current);
            storage.Save();
        }
        Assert.Contains("""{"$type":"Hat","size":3}""", File.ReadAllText(Path.Combine(folder, "list.json")));
        using (var game = new TestGame(folder))
        {
            OpenList(game, out var list);
            Assert.Equal(("Liva", 1), (list.Current!.Nickname, list.Current.Metadata.Count));
        }
    }

    /// <summary>
    /// An empty entry would keep all children from playing. Copies share one save, so deleting one of them would delete the progress of all.
    /// </summary>
    [Fact]
    public void Empty_and_copied_entries_of_edited_list_are_left_out()
    {
        File.WriteAllText(Path.Combine(folder, "list.json"),
            """{"dataKeys":["profileManagerState"],"dataValues":[{"$type":"ProfileManagerState","profiles":[null,{"id":"7"},"",{"id":"7"}]}]}""");
        using var game = new TestGame(folder);
        OpenList(game, out var list);
        // Of four entries, the null, the empty string and the second 7 are dropped.
        Assert.Equal("7", list.Single().Id);
    }

    [Fact]
    public void Unreadable_profile_list_is_not_overwritten()
    {
        // The entry has a registered type, but not the one that belongs under this key.
        File.WriteAllText(Path.Combine(folder, "list.json"), """{"dataKeys":["profileManagerState"],"dataValues":[{"$type":"Class","name":"2b"}]}""");
        using (var game = new TestGame(folder))
        {
            var storage = OpenList(game, out var list);
            Assert.Empty(list);
            storage.Save();
        }
        Assert.Contains("2b", File.ReadAllText(Path.Combine(folder, "list.json")));
    }

    /// <summary>
    /// Loads the file before the storer starts, so the list is already filled on return. Callers
    /// need the returned storage to save.
    /// </summary>
    private static AppDataStorage OpenList(TestGame game, out ProfileManager list)
    {
        var types = new StoredTypes().Add<ProfileManagerState>().Add<Class>();
        var log = game.Game.Log;
        var storage = new AppDataStorage("list", new ObjectFileStorer(new FieldJsonSerializer(types), game.Game.Data, "list.json", log), log);
        storage.Load();
        list = new ProfileManager(4);
        new ProfileManagerStorer(list, storage).Start();
        return storage;
    }

    [Stored("Class")]
    private sealed class Class : IProfileMetadata
    {
        [Stored("name")] public string Name { get; set; } = "";

        public bool Equals(IProfileMetadata? other) => other is Class one && one.Name == Name;
    }
}
