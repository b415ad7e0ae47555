using System.Text;
using System.Text.RegularExpressions;
using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>
/// Creates and restores backups for testers: data of the app, of the active profile and of the preferences, without secrets. Restoring also
/// works during play.
/// </summary>
public sealed partial class DataPersistenceDumper(IAppDataStorage app, IDataStorage preferences, ProfileFiles files, CurrentProfile current,
    IProfileManager children, ISerializer<string> serializer, DataFolder folder, SceneList scenes, TimeProvider calendar, Log log)
{
    private const string Folder = "BackupDataPersistence";
    private const string AppPrefix = "app/";
    private const string ProfilePrefix = "child/";
    private const string PreferencesPrefix = "preferences/";

    /// <summary>Key under which a backup stores the ID of its profile.</summary>
    private const string ProfileKey = "child";

    private static readonly IReadOnlyList<string> SecretKeys = DiagnosticsFolderSettings.SecretKeys;

    /// <summary>Keys of the lists of current and removed profiles. They are never restored, because a backup has the file of only one profile.</summary>
    private static readonly IReadOnlyList<string> ProfileListKeys = [ProfileListStore.ListKey, ProfileArchive.DefaultKey];

    /// <summary>Raised when a backup has been restored.</summary>
    public event Action<DataDumped>? DataLoaded;

    /// <summary>Raised with the name of a backup that was deleted.</summary>
    public event Action<string>? DataDeleted;

    /// <summary>Full path of the backup folder.</summary>
    public string Path => folder.PathOf(Folder);

    /// <summary>Whether a backup can have this name. It becomes a file name, so it must not lead out of the folder.</summary>
    public static bool IsName(string name) => PlainName.IsMatch(name);

    /// <summary>Creates a backup of the current data without writing a file.</summary>
    /// <param name="backupName">Name of the backup.</param>
    /// <param name="keys">Keys to include, such as "child/Status" or "app/volumes". If empty, all are included.</param>
    public DataDumped DumpData(string backupName, params IReadOnlyCollection<string> keys)
    {
        // Include the progress since the last save.
        scenes.Active?.Services.Find<SaveSystem>()?.Save();
        var all = new Dictionary<string, string>();
        Add(ProfileKey, Wrap(current.Profile.Id));
        AddAll(app, AppPrefix);
        files.Use(current.Profile, file => AddAll(file.Storage, ProfilePrefix));
        foreach (var key in preferences.GetAllKeys().Except(SecretKeys)) Add(PreferencesPrefix + key, Wrap(preferences.GetString(key)));
        var chosen = keys.Count == 0 ? all.Keys : keys.Append(ProfileKey).Distinct().Where(all.ContainsKey);
        return new DataDumped { BackupName = backupName, TimeStamp = calendar.UtcNow, Data = chosen.ToDictionary(key => key, key => all[key]) };

        static StringWrapper Wrap(string text) => new() { Wrapped = text };

        void AddAll(IFullDataStorage storage, string prefix)
        {
            foreach (var key in storage.GetAllKeys().Except(SecretKeys)) Add(prefix + key, storage.Get(key));
        }

        void Add(string name, object? value) => all[name] = serializer.Serialize(new StoredValue { Value = [value] });
    }

    /// <summary>ID of the profile that was active when the backup was made, or empty if the backup does not contain it.</summary>
    public string ProfileIdOf(DataDumped backup) =>
        backup.Data.TryGetValue(ProfileKey, out var value) && Read(value) is StringWrapper child ? child.Wrapped : "";

    /// <summary>
    /// Whether the profile of the backup is no longer on this device. Restoring it would replace the data of the active profile.
    /// </summary>
    public bool IsOfMissingProfile(DataDumped backup) =>
        ProfileIdOf(backup) is { Length: > 0 } child && child != current.Profile.Id && children.Get(child) is null;

    /// <summary>Writes a backup of the current data to a file. Replaces a backup with the same name.</summary>
    public void DumpAndSave(string name, params IReadOnlyCollection<string> keys)
    {
        if (!IsName(name)) throw new ArgumentException($"A backup can't be called \"{name}\". Use letters, digits, blanks and hyphens.", nameof(name));
        folder.Write(FileOf(name), Encoding.UTF8.GetBytes(FieldJsonSerializer.Untyped.Serialize(DumpData(name, keys), indented: true)));
    }

    /// <summary>All backups in the folder, newest first.</summary>
    public IReadOnlyList<Backup> GetBackups() =>
        [.. folder.Names(Folder).Where(name => name.EndsWith(".txt", StringComparison.Ordinal)).Select(Open)
            .OrderByDescending(backup => backup.Data?.TimeStamp)];

    /// <summary>
    /// Restores a backup into its profile or, if that is gone, into the active one, and reloads the game. Keeps the profile lists and all
    /// keys that the backup does not contain.
    /// </summary>
    /// <param name="backup">The backup to restore.</param>
    /// <param name="resetPersistence">Whether to delete all other data first, except secrets and the profile lists.</param>
    public SceneAsyncOperation LoadData(DataDumped backup, bool resetPersistence = false)
    {
        // Parse all values first: if one is unreadable, this throws before anything changes.
        var values = backup.Data.Select(one => (one.Key, Value: Read(one.Value))).ToArray();
        var status = values.Select(one => one.Value).OfType<ProfileStatus>().FirstOrDefault();
        var scene = scenes.Active!;
        var next = scene.Services.Find<SaveSystem>() is null ? scene.Name : scene.Services.Get<StoryPositionReader>().SceneOf(status?.Save);
        // Write the data only after the old scenes are unloaded, because they save their progress then.
        return current.Reopen(next, () =>
        {
            if (children.Get(ProfileIdOf(backup)) is { } owner) children.Current = owner;
            Restore(AppPrefix, app, app.Set);
            Restore(PreferencesPrefix, preferences, (key, value) => preferences.SetString(key, ((StringWrapper)value!).Wrapped));
            files.Use(current.Profile, file => Restore(ProfilePrefix, file.Storage, file.Storage.Set));
            DataLoaded.Raise(backup);
            return Task.CompletedTask;
        });

        void Restore(string prefix, IDataStorage storage, Action<string, object?> set)
        {
            if (resetPersistence)
            {
                foreach (var key in storage.GetAllKeys().Except(SecretKeys).ToArray())
                {
                    if (!IsProfileList(key, (storage as IFullDataStorage)?.Get(key))) storage.DeleteKey(key);
                }
            }
            foreach (var (name, value) in values.Where(one => one.Key.StartsWith(prefix, StringComparison.Ordinal)))
            {
                if (name[prefix.Length..] is var key && !IsProfileList(key, value)) set(key, value);
            }
        }
    }

    public void DeleteData(Backup backup)
    {
        if (!folder.Has(FileOf(backup.Name))) return;
        folder.Delete(FileOf(backup.Name));
        DataDeleted.Raise(backup.Name);
    }

    /// <summary>
    /// Whether the entry is a profile list. Compares only the start of the key, because the family product has a list for each server
    /// environment.
    /// </summary>
    private static bool IsProfileList(string key, object? value) =>
        value is ProfileManagerState || ProfileListKeys.Any(list => key.StartsWith(list, StringComparison.Ordinal));

    private static string FileOf(string name) => $"{Folder}/{name}.txt";

    [GeneratedRegex(@"^[\p{L}\p{N}_-][\p{L}\p{N} _-]{0,59}$")]
    private static partial Regex PlainName { get; }

    private object? Read(string value) => serializer.Deserialize<StoredValue>(value)!.Value.Single();

    private Backup Open(string file)
    {
        var name = System.IO.Path.GetFileNameWithoutExtension(file);
        try
        {
            var data = FieldJsonSerializer.Untyped.Deserialize<DataDumped>(Encoding.UTF8.GetString(folder.Read(file) ?? []));
            if (data is null) return new Backup(name, null, "The file is empty.");
            // Also try the values, because one that can't be read prevents the restoration.
            foreach (var value in data.Data.Values) Read(value);
            return new Backup(name, data);
        }
        catch (Exception exception)
        {
            log.Error($"Can not parse {folder.PathOf(file)} as DataDumped : {exception.Message}");
            return new Backup(name, null, exception.Message);
        }
    }
}
