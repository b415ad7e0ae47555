namespace Pawnhollow.Core;

/// <summary>Keeps objects in memory and writes them all to one file when it is saved.</summary>
public class FileBaseDataStorage(IObjectFileStorer storer, Log log) : IFullDataStorage
{
    private const int ReadsToRecover = 2;

    private readonly HashSet<string> unsaved = [];

    /// <summary>Those that could not be written, of which the log has heard.</summary>
    private readonly HashSet<string> faulty = [];
    private DataPersistenceObjectModel model = new();

    public event Action<IFullDataStorage>? DataChanged;

    /// <summary>After each save, with the text that was written.</summary>
    public event Action<IFullDataStorage, string>? DataSaved;

    /// <summary>Looks at the model when it has been read and before it is written; the text says which of the two.</summary>
    public Action<DataPersistenceObjectModel, string>? CheckConsistency { get; set; }

    public Log Log => log;

    public void Set(string key, object? value)
    {
        if (value is not null) storer.Check(value);
        model.Data[key] = value;
        unsaved.Add(key);
        DataChanged.Raise(this);
    }

    public void SetString(string key, string value) => Set(key, new StringWrapper { Wrapped = value });

    public object? Get(string key) => model.Data.TryGetValue(key, out var value)
        ? value
        : throw new KeyNotFoundException($"{this} holds nothing under \"{key}\".");

    /// <summary>When something else lies under the key, the file is asked before this fails.</summary>
    public T? Get<T>(string key)
    {
        var value = Get(key);
        if (value is null) return default;
        if (value is T found) return found;
        log.Error($"{this} holds a {value.GetType().Name} under \"{key}\", not a {typeof(T).Name}. The file is read again.");
        for (var i = 0; i < ReadsToRecover; i++)
        {
            if (ReadAgain().GetValueOrDefault(key) is not T stored) continue;
            if (!unsaved.Contains(key)) model.Data[key] = stored;
            return stored;
        }
        throw new InvalidCastException(
            $"{this} holds a {value.GetType().Name} under \"{key}\", also in its file, where a {typeof(T).Name} should be.");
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

    public void DeleteWithCopies(string key)
    {
        ForgetCopies();
        DeleteKey(key);
    }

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

    public bool LeaveAlone() => storer.LeaveAlone();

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
        catch (Exception exception) when (exception is not (IOException or UnauthorizedAccessException) && WithoutFaults() is { } rest)
        {
            save(rest, written);
        }
        unsaved.Clear();
    }

    /// <summary>
    /// When something can't be written, it keeps its old record, and nothing else is lost for it. Null when it is not a value that fails.
    /// </summary>
    private DataPersistenceObjectModel? WithoutFaults()
    {
        var rest = new DataPersistenceObjectModel();
        Dictionary<string, object?>? stored = null;
        foreach (var (key, value) in model.Data)
        {
            try
            {
                storer.CheckWhole(value);
                rest.Data[key] = value;
            }
            catch (Exception exception)
            {
                stored ??= ReadAgain();
                if (stored.TryGetValue(key, out var old)) rest.Data[key] = old;
                if (faulty.Add(key)) log.Error(exception, $"What lies under \"{key}\" in {this} can't be written and keeps its old record");
            }
        }
        return stored is null ? null : rest;
    }

    private Dictionary<string, object?> ReadAgain()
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
