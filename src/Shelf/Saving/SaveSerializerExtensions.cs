namespace Pawnhollow.Shelf;

public static class SaveSerializerExtensions
{
    /// <summary>Leaves an empty save in the place of the one that is kept.</summary>
    public static void Remove(this ISaveSerializer serializer) => serializer.Serialize(new Save());
}
