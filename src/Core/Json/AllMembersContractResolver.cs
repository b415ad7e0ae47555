using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Pawnhollow.Core;

/// <summary>
/// Serializes all members of an object, private ones included, but no backing fields and no computed properties. Uses stored names too.
/// </summary>
internal sealed class AllMembersContractResolver : DefaultContractResolver
{
    protected override List<MemberInfo> GetSerializableMembers(Type objectType)
    {
        var members = TypeMembers.AllOf(objectType).ToArray();
        if (members.FirstOrDefault(CannotBeRestored) is { } lost)
        {
            throw new ArgumentException(
                $"{lost.DeclaringType!.Name}.{lost.Name} would be lost when it is read: give it a setter.", nameof(objectType));
        }
        return [.. members
            .Where(member => !member.IsDefined(typeof(CompilerGeneratedAttribute)) && member is not PropertyInfo { CanWrite: false }
                && (member as PropertyInfo)?.GetIndexParameters() is null or { Length: 0 })
            .DistinctBy(member => member.Name)];

        // A property with a backing field but no setter holds data that could not be restored.
        bool CannotBeRestored(MemberInfo member) => member is PropertyInfo { CanWrite: false } && Array.Exists(members, other =>
            other is FieldInfo { IsInitOnly: true } && other.DeclaringType == member.DeclaringType && other.Name == $"<{member.Name}>k__BackingField");
    }

    protected override JsonObjectContract CreateObjectContract(Type objectType)
    {
        var contract = base.CreateObjectContract(objectType);
        StoredContractResolver.AddCallbacks(contract);
        return contract;
    }

    protected override JsonProperty CreateProperty(MemberInfo member, MemberSerialization memberSerialization)
    {
        var property = base.CreateProperty(member, memberSerialization);
        property.Readable = property.Writable = true;
        if (member.GetCustomAttribute<StoredAttribute>() is { } stored) property.PropertyName = stored.Name;
        // Don't store the concrete list type behind an interface.
        if (property.PropertyType is { IsInterface: true } type && type != typeof(IEnumerable) && typeof(IEnumerable).IsAssignableFrom(type))
            property.TypeNameHandling = TypeNameHandling.None;
        return property;
    }
}
