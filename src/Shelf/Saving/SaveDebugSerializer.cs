using System.Text;

namespace Pawnhollow.Shelf;

/// <summary>Stores the save as readable JSON in a separate file, for work on boards without a profile.</summary>
public sealed class SaveDebugSerializer(DataFolder folder, string saveAssetPath) : ISaveSerializer
{
    public void Serialize(Save save) =>
        folder.WriteSoon(saveAssetPath, Encoding.UTF8.GetBytes(FieldJsonSerializer.Untyped.Serialize(save, true)));

    public Save Deserialize()
    {
        if (folder.Read(saveAssetPath) is not { } bytes) return new Save();
        return FieldJsonSerializer.Untyped.Deserialize<Save>(Encoding.UTF8.GetString(bytes))
            ?? throw new UnreadableDataException($"The save is empty: {folder.PathOf(saveAssetPath)}");
    }
}
