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

    private static readonly IReadOnlyList<string> SecretKeys = new DiagnosticsFolderSettings().SecretKeys;

    /// <summary>Where they lie.</summary>
    public string Path => folder.PathOf(Folder);

    /// <summary>Whether a backup can be called so. It becomes the name of a file and leads nowhere else.</summary>
    public static bool IsName(string name) => PlainName.IsMatch(name);

    /// <summary>What is stored now.</summary>
    public DataDumped DumpData(string backupName)
    {
        // What the child has done since its last save belongs to it as well.
        scenes.Active?.Services.Find<SaveSystem>()?.Save();
        var dump = new DataDumped { BackupName = backupName, TimeStamp = calendar.UtcNow, Child = current.Profile.Id };
        Take(app, OfApp);
        files.Use(current.Profile, file => Take(file.Storage, OfChild));
        foreach (var key in preferences.GetAllKeys().Except(SecretKeys))
            Add(OfPreferences + key, new StringWrapper { Wrapped = preferences.GetString(key) });
        return dump;

        void Take(IFullDataStorage storage, string whose)
        {
            foreach (var key in storage.GetAllKeys().Except(SecretKeys)) Add(whose + key, storage.Get(key));
        }

        void Add(string name, object? value) => dump.Data[name] = serializer.Serialize(new StoredValue { Value = [value] });
    }

    /// <summary>Whether the child of a backup is here no more, so that another one would lose what it has for it.</summary>
    public bool IsOfAnother(DataDumped backup) =>
        backup.Child.Length > 0 && backup.Child != current.Profile.Id && children.Get(backup.Child) is null;

    /// <summary>Keeps what is stored now under a name, in place of what was kept under it.</summary>
    public void DumpAndSave(string name)
    {
        if (!IsName(name)) throw new ArgumentException($"A backup can't be called \"{name}\". Use letters, digits, blanks and hyphens.", nameof(name));
        folder.Write(FileOf(name), Encoding.UTF8.GetBytes(FieldJsonSerializer.Plain.Serialize(DumpData(name), indented: true)));
    }

    /// <summary>All that lie in the folder, the newest first.</summary>
    public IReadOnlyList<Backup> GetBackups() =>
        [.. folder.Names(Folder).Where(name => name.EndsWith(".txt", StringComparison.Ordinal)).Select(Read).OrderByDescending(backup => backup.Data?.TimeStamp)];

    /// <summary>
    /// Lets the child who played then go on with what was kept, or the one who plays now if that is not here. What has another name stays as it
    /// is, and nothing that happened until now is saved after it. The list of children stays too: a backup holds the file of only one of them.
    /// </summary>
    public SceneAsyncOperation LoadData(DataDumped backup)
    {
        // Whatever can't be read is noticed before anything changes.
        var values = backup.Data.Select(one => (one.Key, Value: serializer.Deserialize<StoredValue>(one.Value)!.Value.Single())).ToArray();
        var status = values.Select(one => one.Value).OfType<ProfileStatus>().FirstOrDefault();
        var scene = scenes.Active!;
        var next = scene.Services.Find<SaveSystem>() is null ? scene.Name : scene.Services.Get<StoryBookmark>().SceneOf(status?.Save);
        return current.ComeBack(next, () =>
        {
            if (children.Get(backup.Child) is { } owner) children.Current = owner;
            Put(OfApp, app.Set);
            Put(OfPreferences, (key, value) => preferences.SetString(key, ((StringWrapper)value!).Wrapped));
            files.Use(current.Profile, file => Put(OfChild, file.Storage.Set));
            return Task.CompletedTask;
        });

        void Put(string whose, Action<string, object?> set)
        {
            foreach (var (key, value) in values.Where(one => one.Key.StartsWith(whose, StringComparison.Ordinal)))
            {
                if (value is not ProfileManagerState && key != OfPreferences + ChildrenStorer.ListKey) set(key[whose.Length..], value);
            }
        }
    }

    public void DeleteData(Backup backup) => folder.Delete(FileOf(backup.Name));

    private static string FileOf(string name) => $"{Folder}/{name}.txt";

    [GeneratedRegex(@"^[\p{L}\p{N}_-][\p{L}\p{N} _-]{0,59}$")]
    private static partial Regex PlainName { get; }

    private Backup Read(string file)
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
