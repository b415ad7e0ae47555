namespace Pawnhollow.Core;

/// <summary>Saves the stored members of its object's components, and whatever more its own record holds.</summary>
public abstract class SaverBase<T> : SaverBase where T : SaveData, new()
{
    private readonly Dictionary<(string, string), SaveableField> fields = [];
    private ISaveCallbackReceiver[] receivers = [];

    /// <summary>Which members to save. Without a choice, all that are marked as stored.</summary>
    public IReadOnlyList<SaveableField>? SavedFields { get; set; }

    /// <summary>The record that was saved or loaded last.</summary>
    protected T SaveData { get; private set; } = new();

    public override string Save()
    {
        SaveData.Name = Thing.Name;
        SaveData.Active = Thing.Active;
        foreach (var receiver in receivers) receiver.OnBeforeSave();
        // What a newer version has saved here stays, so that nothing is lost by going back to an older one.
        var unknown = SaveData.Fields.Where(field => !fields.ContainsKey((field.Component, field.Member)));
        SaveData.Fields = [.. fields.Values.Select(field => field.Save()), .. unknown];
        return FieldJsonSerializer.Plain.Serialize(SaveData);
    }

    public override void Load(string record)
    {
        SaveData = FieldJsonSerializer.Plain.Deserialize<T>(record) ?? throw new UnreadableDataException($"The record of {this} is empty.");
        foreach (var stored in SaveData.Fields)
        {
            if (fields.TryGetValue((stored.Component, stored.Member), out var field)) Load(field, stored);
        }
        if (SaveActiveSelf) Thing.Active = SaveData.Active;
        foreach (var receiver in receivers) receiver.OnAfterLoad();
    }

    protected override void Created()
    {
        receivers = [.. Thing.All<ISaveCallbackReceiver>()];
        foreach (var field in SavedFields ?? [.. Thing.Components.Where(component => component != this).SelectMany(SaveableField.AllOf)])
        {
            if (!fields.TryAdd(field.Id, field))
                Game.Log.Error($"{this} can't tell two members apart that are both stored as {field.Id}. Only the first is saved.");
        }
    }

    /// <summary>One bad value leaves its member as it was; the others are loaded.</summary>
    private void Load(SaveableField field, SaveDataField stored)
    {
        try
        {
            field.Load(stored);
        }
        catch (Exception exception)
        {
            Game.Log.Fail(exception, $"{this} could not load {field.Id}, which keeps its value");
        }
    }
}
