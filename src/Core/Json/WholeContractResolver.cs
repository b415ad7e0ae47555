using System.Collections;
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
        if (line.SelectMany(type => type.GetFields(Declared)).FirstOrDefault(IsWithoutSetter) is { } lost)
        {
            throw new ArgumentException(
                $"{lost.DeclaringType!.Name}.{NameOf(lost)} would be lost when it is read: give it a setter.", nameof(objectType));
        }
        return [.. line.SelectMany(type => type.GetFields(Declared).Cast<MemberInfo>().Concat(type.GetProperties(Declared)))
            .Where(member => !member.IsDefined(typeof(CompilerGeneratedAttribute)) && member is not PropertyInfo { CanWrite: false }
                && (member as PropertyInfo)?.GetIndexParameters() is null or { Length: 0 })
            .DistinctBy(member => member.Name)];
    }

    /// <summary>Whether the compiler keeps in it what a property without a setter was given at the start.</summary>
    private static bool IsWithoutSetter(FieldInfo field) =>
        field.IsInitOnly && field.Name.EndsWith(">k__BackingField", StringComparison.Ordinal)
        && field.DeclaringType!.GetProperty(NameOf(field), Declared) is { CanWrite: false };

    private static string NameOf(FieldInfo field) => field.Name[1..field.Name.IndexOf('>')];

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
        // Which class of list lies behind an interface is nobody's business.
        if (property.PropertyType is { IsInterface: true } type && type != typeof(IEnumerable) && typeof(IEnumerable).IsAssignableFrom(type))
            property.TypeNameHandling = TypeNameHandling.None;
        return property;
    }
}
