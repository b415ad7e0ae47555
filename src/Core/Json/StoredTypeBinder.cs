using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Pawnhollow.Core;

/// <summary>Lets a text name only the kinds of the table.</summary>
internal sealed class StoredTypeBinder(StoredTypes types) : ISerializationBinder
{
    public void BindToName(Type serializedType, out string? assemblyName, out string? typeName)
    {
        assemblyName = null;
        typeName = types.NameOf(serializedType);
    }

    public Type BindToType(string? assemblyName, string typeName) => types.Find(typeName)
        ?? throw new JsonSerializationException("The text asks for a kind of object that is not in the table of stored types.");
}
