namespace Pawnhollow.Core;

/// <summary>Keeps objects in memory and saves all of them to one file.</summary>
public class FileBaseDataStorage(IObjectFileStorer storer, Log log) : IFullDataStorage
{
    private const int ReadsToRecover = 2;

    private readonly HashSet<string> unsaved = [];

    /// <summary>Keys of invalid values whose error has been logged already.</summary>
    private readonly HashSet<string> loggedFailures = [];
    private DataPersistenceObjectModel model = new();

    public event Action<IFullDataStorage>? DataChanged;

    /// <summary>Raised after each save with the written text, if the storer provides it.</summary>
    public event Action<IFullDataStorage, string>? DataSaved;

    /// <summary>Called with the model after loading and before saving. The text is "Post Load" or "Pre Save".</summary>
    public Action<DataPersistenceObjectModel, string>? CheckConsistency { get; set; }

    public Log Log => log;

    public void Set(string key, object? value)
    {
        if (value is not null) storer.CheckType(value);
        model.Data[key] = value;
        unsaved.Add(key);
        DataChanged.Raise(this);
    }

    public void SetString(string key, string value) => Set(key, new StringWrapper { Wrapped = value });

    public object? Get(string key) => model.Data.TryGetValue(key, out var value)
        ? value
        : throw new KeyNotFoundException($"{this} does not contain \"{key}\".");

    /// <summary>If the value has another type, reads it from the file again before throwing.</summary>
    public T? Get<T>(string key)
    {
        var value = Get(key);
        if (value is null) return default;
        if (value is T found) return found;
        log.Error($"\"{key}\" in {this} is a {value.GetType().Name}, not a {typeof(T).Name}. Reading the file again.");
        for (var i = 0; i < ReadsToRecover; i++)
        {
            if (ReadFile().GetValueOrDefault(key) is not T stored) continue;
            if (!unsaved.Contains(key)) model.Data[key] = stored;
            return stored;
        }
        throw new InvalidCastException(
            $"\"{key}\" in {this} is a {value.GetType().Name}, in the file too, not a {typeof(T).Name}.");
    }

    public string GetString(string key, string fallback = "") =>
        HasKey(key) && Get<StringWrapper>(key) is { } text ? text.Wrapped : fallback;

    public bool HasKey(string key) => model.Data.ContainsKey(key);

    public List<string> GetAllKeys() => [.. model.Data.Keys];

    public void DeleteKey(string key)
    {
        model.Data.Remove(key);
        unsaved.Remove(key);
        DataChanged.Raise(this);
    }

    /// <inheritdoc cref="IObjectFileStorer.ForgetCopies"/>
    public void ForgetCopies() => storer.ForgetCopies();

    public void DeleteAll()
    {
        model.Data.Clear();
        unsaved.Clear();
        DataChanged.Raise(this);
    }

    public void Load()
    {
        model = storer.LoadObject<DataPersistenceObjectModel>();
        CheckConsistency?.Invoke(model, "Post Load");
    }

    public bool ProtectFile() => storer.ProtectFile();

    public void Save() => Save(storer.SaveObject);

    public void SaveSoon() => Save(storer.SaveObjectSoon);

    public override string ToString() => $"{nameof(FileBaseDataStorage)}: {storer}";

    private void Save(Action<DataPersistenceObjectModel, Action<string>?> save)
    {
        CheckConsistency?.Invoke(model, "Pre Save");
        var written = DataSaved is { } saved ? text => saved(this, text) : (Action<string>?)null;
        try
        {
            save(model, written);
        }
        catch (Exception exception) when (exception is not (IOException or UnauthorizedAccessException) && ReplaceInvalidValues() is { } rest)
        {
            save(rest, written);
        }
        unsaved.Clear();
    }

    /// <summary>
    /// Replaces values that can't be serialized by their old ones from the file, so that all others can be saved. Returns null if no value
    /// is the cause of the failure.
    /// </summary>
    private DataPersistenceObjectModel? ReplaceInvalidValues()
    {
        var rest = new DataPersistenceObjectModel();
        Dictionary<string, object?>? stored = null;
        foreach (var (key, value) in model.Data)
        {
            try
            {
                storer.CheckSerializable(value);
                rest.Data[key] = value;
            }
            catch (Exception exception)
            {
                stored ??= ReadFile();
                if (stored.TryGetValue(key, out var old)) rest.Data[key] = old;
                if (loggedFailures.Add(key)) log.Error(exception, $"\"{key}\" in {this} can't be written. The file keeps the old value");
            }
        }
        return stored is null ? null : rest;
    }

    private Dictionary<string, object?> ReadFile()
    {
        try
        {
            return storer.LoadObject<DataPersistenceObjectModel>().Data;
        }
        catch (Exception exception) when (exception is IOException or UnreadableDataException)
        {
            return [];
        }
    }
}
