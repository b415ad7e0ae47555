using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Pawnhollow.Core;

/// <summary>Resolves type names in JSON to types in <see cref="StoredTypes"/> only, so that a file can't create any other object.</summary>
internal sealed class StoredTypeBinder(StoredTypes types) : ISerializationBinder
{
    public void BindToName(Type serializedType, out string? assemblyName, out string? typeName)
    {
        assemblyName = null;
        typeName = types.NameOf(serializedType);
    }

    public Type BindToType(string? assemblyName, string typeName) => types.Find(typeName)
        ?? throw new JsonSerializationException($"The text contains a type name that is not in {nameof(StoredTypes)}.");
}
