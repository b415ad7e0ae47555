using System.Reflection;
using System.Runtime.CompilerServices;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Pawnhollow.Core;

/// <summary>
/// Serializes the [Stored] members of a class under their stored names. Members that a newer version has written are kept with the object
/// and written back, so that nothing is lost by switching between versions.
/// </summary>
internal sealed class StoredContractResolver(StoredTypes types) : DefaultContractResolver
{
    private readonly ConditionalWeakTable<object, Dictionary<string, object>> unknownMembers = [];

    /// <summary>List entries that a newer version has written, by object and member, each with its index.</summary>
    private readonly ConditionalWeakTable<object, Dictionary<string, List<(int Place, object Entry)>>> unknownEntries = [];

    /// <summary>Makes the serializer call <see cref="ISerializationCallbacks"/>.</summary>
    public static void AddCallbacks(JsonObjectContract contract)
    {
        if (!typeof(ISerializationCallbacks).IsAssignableFrom(contract.UnderlyingType)) return;
        contract.OnSerializingCallbacks.Add((target, _) => ((ISerializationCallbacks)target).BeforeWriting());
        contract.OnDeserializedCallbacks.Add((target, _) => ((ISerializationCallbacks)target).AfterReading());
    }

    protected override JsonObjectContract CreateObjectContract(Type objectType)
    {
        var contract = base.CreateObjectContract(objectType);
        if (objectType.IsValueType) return contract;
        AddCallbacks(contract);
        contract.ExtensionDataSetter = (target, name, value) => unknownMembers.GetOrCreateValue(target)[name] = value!;
        contract.ExtensionDataGetter = target => unknownMembers.TryGetValue(target, out var members)
            ? members.Select(member => new KeyValuePair<object, object>(member.Key, member.Value))
            : null;
        return contract;
    }

    protected override IList<JsonProperty> CreateProperties(Type type, MemberSerialization memberSerialization)
    {
        var members = StoredMember.Of(type);
        if (members.Count == 0 && type != typeof(object) && !type.IsDefined(typeof(StoredAttribute), false))
            throw new ArgumentException($"{type.Name} has no stored members: mark them with [Stored(\"...\")].");
        return [.. members.Select(Describe)];
    }

    private JsonProperty Describe(StoredMember stored)
    {
        var property = CreateProperty(stored.Member, MemberSerialization.Fields);
        property.PropertyName = stored.Name;
        property.Ignored = false;
        property.Writable = stored.HasSetter;
        property.ObjectCreationHandling = stored.HasSetter ? ObjectCreationHandling.Replace : ObjectCreationHandling.Reuse;
        if (!stored.IsNullable) property.NullValueHandling = NullValueHandling.Ignore;
        if (stored.Type == typeof(int)) property.Converter = ClampingIntConverter.Shared;
        if (stored.Member.IsDefined(typeof(StoredWithTypeAttribute)))
        {
            property.PropertyType = typeof(List<object?>);
            property.ObjectCreationHandling = ObjectCreationHandling.Replace;
            property.ValueProvider = new PolymorphicListProvider(stored, unknownEntries);
            property.ItemTypeNameHandling = TypeNameHandling.Objects;
            property.ItemConverter = new TypedValueConverter(types);
        }
        return property;
    }
}
