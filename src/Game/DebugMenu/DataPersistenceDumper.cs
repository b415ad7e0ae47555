using System.Text;
using System.Text.RegularExpressions;
using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>
/// Keeps backups of what is stored of the app, of the child who plays, and among the preferences, without any secrets, and brings them back
/// over a game in play.
/// </summary>
public sealed partial class DataPersistenceDumper(IFullDataStorage app, IDataStorage preferences, ProfileFiles files, CurrentProfile current,
    IProfileManager children, ISerializer<string> serializer, DataFolder folder, SceneList scenes, TimeProvider calendar, Log log)
{
    private const string Folder = "BackupDataPersistence";
    private const string OfApp = "app/";
    private const string OfChild = "child/";
    private const string OfPreferences = "preferences/";

    /// <summary>Under which a backup says who played.</summary>
    private const string Owner = "child";

    private static readonly IReadOnlyList<string> SecretKeys = new DiagnosticsFolderSettings().SecretKeys;

    /// <summary>Who is here, who has left and who was deleted. A backup holds the file of only one child, so it never says that of the others.</summary>
    private static readonly IReadOnlyList<string> ListsOfChildren =
        [ProfileListStore.ListKey, PendingDeletions.UsualKey, ProfileArchive.UsualKey];

    /// <summary>What was kept in this backup is stored again.</summary>
    public event Action<DataDumped>? DataLoaded;

    /// <summary>The backup of this name is gone.</summary>
    public event Action<string>? DataDeleted;

    /// <summary>Where they lie.</summary>
    public string Path => folder.PathOf(Folder);

    /// <summary>Whether a backup can be called so. It becomes the name of a file and leads nowhere else.</summary>
    public static bool IsName(string name) => PlainName.IsMatch(name);

    /// <summary>What is stored now.</summary>
    /// <param name="backupName">What it is called.</param>
    /// <param name="keys">Only these, such as "child/Status" or "app/volumes". Without any, all.</param>
    public DataDumped DumpData(string backupName, params IReadOnlyCollection<string> keys)
    {
        // What the child has done since its last save belongs to it as well.
        scenes.Active?.Services.Find<SaveSystem>()?.Save();
        var all = new Dictionary<string, string>();
        Add(Owner, Wrap(current.Profile.Id));
        Take(app, OfApp);
        files.Use(current.Profile, file => Take(file.Storage, OfChild));
        foreach (var key in preferences.GetAllKeys().Except(SecretKeys)) Add(OfPreferences + key, Wrap(preferences.GetString(key)));
        var chosen = keys.Count == 0 ? all.Keys : keys.Append(Owner).Distinct().Where(all.ContainsKey);
        return new DataDumped { BackupName = backupName, TimeStamp = calendar.UtcNow, Data = chosen.ToDictionary(key => key, key => all[key]) };

        static StringWrapper Wrap(string text) => new() { Wrapped = text };

        void Take(IFullDataStorage storage, string whose)
        {
            foreach (var key in storage.GetAllKeys().Except(SecretKeys)) Add(whose + key, storage.Get(key));
        }

        void Add(string name, object? value) => all[name] = serializer.Serialize(new StoredValue { Value = [value] });
    }

    /// <summary>Who played when a backup was made, by its id. Empty where it does not say so.</summary>
    public string ChildOf(DataDumped backup) =>
        backup.Data.TryGetValue(Owner, out var value) && Read(value) is StringWrapper child ? child.Wrapped : backup.OlderChild;

    /// <summary>Whether the child of a backup is here no more, so that another one would lose what it has for it.</summary>
    public bool IsOfAnother(DataDumped backup) =>
        ChildOf(backup) is { Length: > 0 } child && child != current.Profile.Id && children.Get(child) is null;

    /// <summary>Keeps what is stored now under a name, in place of what was kept under it.</summary>
    public void DumpAndSave(string name, params IReadOnlyCollection<string> keys)
    {
        if (!IsName(name)) throw new ArgumentException($"A backup can't be called \"{name}\". Use letters, digits, blanks and hyphens.", nameof(name));
        folder.Write(FileOf(name), Encoding.UTF8.GetBytes(FieldJsonSerializer.Plain.Serialize(DumpData(name, keys), indented: true)));
    }

    /// <summary>All that lie in the folder, the newest first.</summary>
    public IReadOnlyList<Backup> GetBackups() =>
        [.. folder.Names(Folder).Where(name => name.EndsWith(".txt", StringComparison.Ordinal)).Select(Open).OrderByDescending(backup => backup.Data?.TimeStamp)];

    /// <summary>
    /// Lets the child who played then go on with what was kept, or the one who plays now if that is not here. What has another name stays as it
    /// is, and nothing that happened until now is saved after it. The lists of children stay too.
    /// </summary>
    /// <param name="backup">What was kept.</param>
    /// <param name="resetPersistence">Whether all else that a backup can hold is forgotten before.</param>
    public SceneAsyncOperation LoadData(DataDumped backup, bool resetPersistence = false)
    {
        // Whatever can't be read is noticed before anything changes.
        var values = backup.Data.Select(one => (one.Key, Value: Read(one.Value))).ToArray();
        var status = values.Select(one => one.Value).OfType<ProfileStatus>().FirstOrDefault();
        var scene = scenes.Active!;
        var next = scene.Services.Find<SaveSystem>() is null ? scene.Name : scene.Services.Get<StoryPositionReader>().SceneOf(status?.Save);
        return current.Reopen(next, () =>
        {
            if (children.Get(ChildOf(backup)) is { } owner) children.Current = owner;
            Put(OfApp, app, app.Set);
            Put(OfPreferences, preferences, (key, value) => preferences.SetString(key, ((StringWrapper)value!).Wrapped));
            files.Use(current.Profile, file => Put(OfChild, file.Storage, file.Storage.Set));
            DataLoaded.Raise(backup);
            return Task.CompletedTask;
        });

        void Put(string whose, IDataStorage storage, Action<string, object?> set)
        {
            if (resetPersistence)
            {
                foreach (var key in storage.GetAllKeys().Except(SecretKeys).ToArray())
                {
                    if (!IsListOfChildren(key, (storage as IFullDataStorage)?.Get(key))) storage.DeleteKey(key);
                }
            }
            foreach (var (name, value) in values.Where(one => one.Key.StartsWith(whose, StringComparison.Ordinal)))
            {
                if (name[whose.Length..] is var key && !IsListOfChildren(key, value)) set(key, value);
            }
        }
    }

    public void DeleteData(Backup backup)
    {
        if (!folder.Has(FileOf(backup.Name))) return;
        folder.Delete(FileOf(backup.Name));
        DataDeleted.Raise(backup.Name);
    }

    /// <summary>The family has one for each place where its services can be.</summary>
    private static bool IsListOfChildren(string key, object? value) =>
        value is ProfileManagerState || ListsOfChildren.Any(list => key.StartsWith(list, StringComparison.Ordinal));

    private static string FileOf(string name) => $"{Folder}/{name}.txt";

    [GeneratedRegex(@"^[\p{L}\p{N}_-][\p{L}\p{N} _-]{0,59}$")]
    private static partial Regex PlainName { get; }

    private object? Read(string value) => serializer.Deserialize<StoredValue>(value)!.Value.Single();

    private Backup Open(string file)
    {
        var name = System.IO.Path.GetFileNameWithoutExtension(file);
        try
        {
            var data = FieldJsonSerializer.Plain.Deserialize<DataDumped>(Encoding.UTF8.GetString(folder.Read(file) ?? []));
            return data is null ? new Backup(name, null, "It is empty.") : new Backup(name, data);
        }
        catch (Exception exception) when (exception is UnreadableDataException or IOException or UnauthorizedAccessException)
        {
            log.Error($"Can not parse {folder.PathOf(file)} as DataDumped : {exception.Message}");
            return new Backup(name, null, exception.Message);
        }
    }
}
