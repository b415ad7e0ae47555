using System.Reflection;
using System.Runtime.CompilerServices;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Pawnhollow.Core;

/// <summary>
/// Takes all members of an object, hidden ones too, but neither what the compiler adds behind a property nor what is only worked out
/// when it is read. A stored name counts here too.
/// </summary>
internal sealed class WholeContractResolver : DefaultContractResolver
{
    private const BindingFlags Declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    protected override List<MemberInfo> GetSerializableMembers(Type objectType)
    {
        var line = new Stack<Type>();
        for (var type = objectType; type is not null && type != typeof(object); type = type.BaseType) line.Push(type);
        return [.. line.SelectMany(type => type.GetFields(Declared).Cast<MemberInfo>().Concat(type.GetProperties(Declared)))
            .Where(member => !member.IsDefined(typeof(CompilerGeneratedAttribute)) && member is not PropertyInfo { CanWrite: false }
                && (member as PropertyInfo)?.GetIndexParameters() is null or { Length: 0 })
            .DistinctBy(member => member.Name)];
    }

    protected override JsonObjectContract CreateObjectContract(Type objectType)
    {
        var contract = base.CreateObjectContract(objectType);
        StoredContractResolver.CallForm(contract);
        return contract;
    }

    protected override JsonProperty CreateProperty(MemberInfo member, MemberSerialization memberSerialization)
    {
        var property = base.CreateProperty(member, memberSerialization);
        property.Readable = property.Writable = true;
        if (member.GetCustomAttribute<StoredAttribute>() is { } stored) property.PropertyName = stored.Name;
        return property;
    }
}
