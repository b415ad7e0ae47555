namespace Pawnhollow.Core;

/// <summary>Saves the stored members of its object's components, and whatever more its own record holds.</summary>
public abstract class SaverBase<T> : SaverBase where T : SaveData, new()
{
    private readonly Dictionary<(string, string), SaveableField> fields = [];
    private ISaveCallbackReceiver[] receivers = [];

    /// <summary>
    /// Whether its object may be called otherwise than when it was saved, as a king who has become a rook is. That matters for older records,
    /// which tell things apart by their names alone.
    /// </summary>
    public bool ChangesName { get; init; }

    /// <summary>Which members to save. Without a choice, all that are marked as stored.</summary>
    public IReadOnlyList<SaveableField>? SavedFields { get; set; }

    /// <summary>The record that was saved or loaded last.</summary>
    protected T SaveData { get; private set; } = new();

    public override string Save()
    {
        SaveData.Name = GameObject.Name;
        SaveData.Active = GameObject.Active;
        SaveData.Template = Template!;
        foreach (var receiver in receivers) receiver.OnBeforeSave();
        // What a newer version has saved here stays, so that nothing is lost by going back to an older one.
        var unknown = SaveData.Fields.Where(field => !fields.ContainsKey((field.Component, field.Member)));
        SaveData.Fields = [.. fields.Values.Select(field => field.Save()), .. unknown];
        return FieldJsonSerializer.Plain.Serialize(SaveData);
    }

    /// <summary>One bad value leaves its member as it was; the others are loaded before this fails.</summary>
    public override void Load(string record)
    {
        var found = FieldJsonSerializer.Plain.Deserialize<T>(record) ?? throw new UnreadableDataException($"The record of {this} is empty.");
        if (!IsOfThis(found))
            throw new UnreadableDataException($"The record under \"{SaveGuid}\" is that of another thing, \"{found.Name}\".");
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
                // What the exception says may quote the child.
                lost.Add($"{stored.Component}.{stored.Member} ({exception.GetType().Name})");
            }
        }
        if (SaveActiveSelf) GameObject.Active = SaveData.Active;
        foreach (var receiver in receivers) receiver.OnAfterLoad();
        if (lost.Count > 0) throw new UnreadableDataException($"{string.Join(", ", lost)} can't be read and keeps its value.");
    }

    /// <summary>Whether the saver saves that member, by its name in the code or in the file.</summary>
    public bool ContainsField(Component component, string name) => GetField(component, name) is not null;

    public SaveableField? GetField(Component component, string name) =>
        fields.Values.FirstOrDefault(field => field.Component == component && field.IsNamed(name));

    /// <summary>
    /// Whether a record was saved by this object. One of another template belongs to another object, which once had the same number in its
    /// map.
    /// </summary>
    private bool IsOfThis(SaveData record) => record.Template is { } template && Template is not null
        ? template == Template
        : ChangesName || record.Name.Length == 0 || record.Name == GameObject.Name || record.Name == TemplateName;

    protected override void OnCreated()
    {
        receivers = [.. GameObject.All<ISaveCallbackReceiver>()];
        foreach (var field in SavedFields ?? [.. GameObject.Components.Where(component => component != this).SelectMany(SaveableField.AllOf)])
        {
            if (fields.ContainsKey(field.Id))
                Game.Log.Error($"{this} can't tell two members apart that are both stored as {field.Id}. Only the last is saved.");
            fields[field.Id] = field;
        }
    }
}
