using System.Reflection;
using System.Runtime.CompilerServices;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Pawnhollow.Core;

/// <summary>
/// Writes the marked members of a class under their stored names. Members that a newer version of the game has written stay
/// with their object and are written back, so that a child loses nothing by going back and forth.
/// </summary>
internal sealed class StoredContractResolver(StoredTypes types) : DefaultContractResolver
{
    private readonly ConditionalWeakTable<object, Dictionary<string, object>> unknown = [];

    /// <summary>Entries of lists that a newer version has written, by the object and its member, each with its place in the list.</summary>
    private readonly ConditionalWeakTable<object, Dictionary<string, List<(int Place, object Entry)>>> strangers = [];

    /// <summary>Calls <see cref="ISerializationCallbacks"/> before an object is written and after it has been read.</summary>
    public static void CallForm(JsonObjectContract contract)
    {
        if (!typeof(ISerializationCallbacks).IsAssignableFrom(contract.UnderlyingType)) return;
        contract.OnSerializingCallbacks.Add((target, _) => ((ISerializationCallbacks)target).BeforeWriting());
        contract.OnDeserializedCallbacks.Add((target, _) => ((ISerializationCallbacks)target).AfterReading());
    }

    protected override JsonObjectContract CreateObjectContract(Type objectType)
    {
        var contract = base.CreateObjectContract(objectType);
        if (objectType.IsValueType) return contract;
        CallForm(contract);
        contract.ExtensionDataSetter = (target, name, value) => unknown.GetOrCreateValue(target)[name] = value!;
        contract.ExtensionDataGetter = target => unknown.TryGetValue(target, out var members)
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
            property.ValueProvider = new PolymorphicListProvider(stored, strangers);
            property.ItemTypeNameHandling = TypeNameHandling.Objects;
            property.ItemConverter = new TypedValueConverter(types);
        }
        return property;
    }
}
