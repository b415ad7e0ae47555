/*
 * Holds the test accounts in one object in memory, with people.json as its copy on disk. The file
 * is read once, in the constructor; after that, Read and Change share one lock, so a question
 * never runs in the middle of a change. Reset goes through Change and Find through Read.
 */
using System.Text.Json;

namespace Pawnhollow.LocalServices;

/// <summary>The test accounts. Changes are saved and kept after a restart.</summary>
public sealed class TestUserStore
{
    private readonly string file;
    private readonly Lock gate = new();
    private readonly TestUserData all;

    public TestUserStore(string folder)
    {
        file = Path.Combine(folder, "people.json");
        // Without a file, the built-in accounts are used; they reach the disk only with the first
        // Change.
        all = File.Exists(file) ? JsonSerializer.Deserialize<TestUserData>(File.ReadAllText(file))! : CreateTestUsers();
    }

    /// <summary>Reads the data under a lock.</summary>
    public T Read<T>(Func<TestUserData, T> question)
    {
        // The lock ends with this call, so a question should return a finished result: a lazy
        // query would run over the lists after the lock is released.
        lock (gate) return question(all);
    }

    /// <summary>Changes the data under a lock and saves it.</summary>
    public T Change<T>(Func<TestUserData, T> change)
    {
        lock (gate)
        {
            var result = change(all);
            // Runs only if the change did not throw, and still under the lock, so that saves
            // cannot overtake each other.
            File.WriteAllText(file, JsonSerializer.Serialize(all));
            return result;
        }
    }

    /// <summary>Restores the original test accounts.</summary>
    public void Reset()
    {
        var first = CreateTestUsers();
        // Refills the existing lists, because the lists cannot be reassigned. One Change for all
        // three means one save, and no reader sees new people with old classes.
        Change(all =>
        {
            Replace(all.People, first.People);
            Replace(all.Classes, first.Classes);
            Replace(all.Children, first.Children);
            return true;
        });

        static void Replace<T>(List<T> target, List<T> source)
        {
            target.Clear();
            target.AddRange(source);
        }
    }

    /// <summary>
    /// A null or unknown ID gives null. Upper and lower case differ.
    /// </summary>
    public Person? Find(string? id) => Read(all => all.People.Find(person => person.Id == id));

    /// <summary>
    /// Builds new objects on each call, so edits to accounts in use do not leak into a later Reset.
    /// Months count from 0: [2019, 4, 9] is 9 May 2019.
    /// </summary>
    private static TestUserData CreateTestUsers() => new()
    {
        People =
        [
            new() { Id = "teacher-ada", Role = Role.Teacher, Name = "Ada Berg" },
            new() { Id = "teacher-ben", Role = Role.Teacher, Name = "Ben Holm" },
            new() { Id = "pupil-mia", Role = Role.Pupil, Name = "Mia" },
            new() { Id = "pupil-noah", Role = Role.Pupil, Name = "Noah" },
            new() { Id = "pupil-ase", Role = Role.Pupil, Name = "Åse" },
            new() { Id = "pupil-leo", Role = Role.Pupil, Name = "Leo" },
            new() { Id = "pupil-ida", Role = Role.Pupil, Name = "Ida" },
            new() { Id = "parent-eva", Role = Role.Parent, Name = "Eva Lind" },
        ],
        Classes =
        [
            new() { Id = "class-1a", Name = "1 A", Code = "CRAB1", Teachers = ["teacher-ada"], Pupils = ["pupil-mia", "pupil-noah"] },
            new() { Id = "class-2b", Name = "2 B", Code = "SHEL2", Teachers = ["teacher-ada"], Pupils = ["pupil-ase"] },
            new() { Id = "class-home", Name = "At home", Code = "HOME3", Teachers = ["parent-eva"], Pupils = ["pupil-ida"] },
        ],
        Children =
        [
            new() { Id = "child-nora", Parent = "parent-eva", Nickname = "Nora", Birthday = [2019, 4, 9] },
            new() { Id = "child-emil", Parent = "parent-eva", Nickname = "Emil", Birthday = [2021, 10, 30] },
        ],
    };
}
