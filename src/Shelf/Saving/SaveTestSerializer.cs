namespace Pawnhollow.Shelf;

/// <summary>Stores the save in the preferences, for testing without a profile.</summary>
public sealed class SaveTestSerializer(ISerializer<string> serializer, Preferences preferences) : ISaveSerializer
{
    private const string SaveKey = "SaveTest";

    public void Serialize(Save save) => preferences.Set(SaveKey, serializer.Serialize(save));

    public Save Deserialize() =>
        preferences.Get(SaveKey) is { Length: > 0 } text && serializer.Deserialize<Save>(text) is { } save ? save : new Save();

    public void Remove() => preferences.Set(SaveKey, "");
}
