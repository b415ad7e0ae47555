namespace Pawnhollow.Shelf;

public static class SaveSerializerExtensions
{
    /// <summary>Replaces the stored save with an empty one.</summary>
    public static void Remove(this ISaveSerializer serializer) => serializer.Serialize(new Save());
}
