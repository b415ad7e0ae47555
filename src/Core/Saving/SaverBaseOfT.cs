namespace Pawnhollow.Core;

/// <summary>
/// Saves the [Stored] members of all components on its object, and the additional data of the record type <typeparamref name="T"/>.
/// </summary>
public abstract class SaverBase<T> : SaverBase where T : SaveData, new()
{
    private readonly Dictionary<(string, string), SaveableField> fields = [];
    private ISaveCallbackReceiver[] receivers = [];

    /// <summary>The members to save. If null, this becomes the list of all [Stored] members when the saver is created.</summary>
    public IReadOnlyList<SaveableField>? SavedFields { get; set; }

    /// <summary>The last saved or loaded record.</summary>
    protected T SaveData { get; private set; } = new();

    public override string Save()
    {
        SaveData.Name = GameObject.Name;
        SaveData.Active = GameObject.Active;
        SaveData.Template = Template!;
        foreach (var receiver in receivers) receiver.OnBeforeSave();
        // Keep values that a newer version has saved, so that nothing is lost by going back to an older one.
        var unknown = SaveData.Fields.Where(field => !fields.ContainsKey((field.Component, field.Member)));
        SaveData.Fields = [.. fields.Values.Select(field => field.Save()), .. unknown];
        return FieldJsonSerializer.Untyped.Serialize(SaveData);
    }

    /// <summary>An invalid value leaves its member unchanged. All others are loaded before this throws.</summary>
    public override void Load(string record)
    {
        var found = FieldJsonSerializer.Untyped.Deserialize<T>(record) ?? throw new UnreadableDataException($"The record of {this} is empty.");
        if (!BelongsToThis(found))
            throw new UnreadableDataException($"The record \"{SaveGuid}\" belongs to another object, \"{found.Name}\".");
        SaveData = found;
        var lost = new List<string>();
        foreach (var stored in SaveData.Fields)
        {
            try
            {
                if (fields.TryGetValue((stored.Component, stored.Member), out var field)) field.Load(stored);
            }
            catch (Exception exception)
            {
                // Don't include the message: it may quote private data.
                lost.Add($"{stored.Component}.{stored.Member} ({exception.GetType().Name})");
            }
        }
        if (SaveActiveSelf) GameObject.Active = SaveData.Active;
        foreach (var receiver in receivers) receiver.OnAfterLoad();
        if (lost.Count > 0) throw new UnreadableDataException($"{string.Join(", ", lost)} can't be read and keeps its value.");
    }

    /// <summary>Whether the saver saves the member. `name` is its C# name or its stored name.</summary>
    public bool ContainsField(Component component, string name) => GetField(component, name) is not null;

    /// <summary>Whether the saver saves the member, by the stored names of its component and of itself, as in a record.</summary>
    public bool ContainsField(string component, string name) => fields.ContainsKey((component, name));

    public SaveableField? GetField(Component component, string name) =>
        fields.Values.FirstOrDefault(field => field.Component == component && field.IsNamed(name));

    /// <summary>
    /// Whether the record belongs to this object. With another template, it belongs to an object that had the same number in an earlier
    /// version of the map. Old records have no template, and objects from no map have no number but a fixed id.
    /// </summary>
    private bool BelongsToThis(SaveData record) => Template is null || record.Template is null || record.Template == Template;

    protected override void OnCreated()
    {
        receivers = [.. GameObject.All<ISaveCallbackReceiver>()];
        SavedFields ??= [.. GameObject.Components.Where(component => component != this).SelectMany(SaveableField.AllOf)];
        foreach (var field in SavedFields)
        {
            if (fields.ContainsKey(field.Id))
                Game.Log.Error($"{this} has two members that are stored as {field.Id}. Only the last one is saved.");
            fields[field.Id] = field;
        }
    }
}
