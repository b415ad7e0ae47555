using System.Collections.Concurrent;
using System.Reflection;

namespace Pawnhollow.Core;

/// <summary>A [Stored] member of a class.</summary>
public sealed class StoredMember
{
    private static readonly ConcurrentDictionary<Type, StoredMember[]> Cache = new();

    private StoredMember(MemberInfo member, string name)
    {
        Member = member;
        Name = name;
        (Type, HasSetter, var nullability) = member switch
        {
            FieldInfo field => (field.FieldType, !field.IsInitOnly, new NullabilityInfoContext().Create(field)),
            PropertyInfo property => (property.PropertyType, property.CanWrite, new NullabilityInfoContext().Create(property)),
            _ => throw new ArgumentException($"{member.Name} can't be stored.", nameof(member)),
        };
        if (!HasSetter && !CanBeFilled(Type))
            throw new ArgumentException($"{this} would be lost when it is read: give it a setter.", nameof(member));
        IsNullable = nullability.WriteState != NullabilityState.NotNull;
    }

    /// <summary>The name in files.</summary>
    public string Name { get; }

    public MemberInfo Member { get; }

    public Type Type { get; }

    /// <summary>Whether the member can be null. If not, it keeps its value when the file has none.</summary>
    public bool IsNullable { get; }

    /// <summary>If false, the object in the member stays, and its content is replaced.</summary>
    public bool HasSetter { get; }

    /// <summary>
    /// Returns the [Stored] members, those of base types first. A struct without any, such as a point, is stored with all its public
    /// members.
    /// </summary>
    public static IReadOnlyList<StoredMember> Of(Type type) => Cache.GetOrAdd(type, static type =>
    {
        var members = new Dictionary<string, StoredMember>();
        foreach (var member in TypeMembers.AllOf(type))
        {
            if (member.GetCustomAttribute<StoredAttribute>()?.Name is { } name) members[name] = new StoredMember(member, name);
        }
        return members.Count > 0 || !type.IsValueType ? [.. members.Values] : [.. AllMembersOf(type)];
    });

    /// <summary>Returns the stored name of a class: from its own attribute or that of the nearest base type, else its C# name.</summary>
    public static string NameOf(Type type)
    {
        for (var current = type; current is not null; current = current.BaseType)
        {
            if (current.GetCustomAttribute<StoredAttribute>() is { } stored) return stored.Name;
        }
        return type.Name;
    }

    public override string ToString() => $"{Member.DeclaringType!.Name}.{Member.Name}";

    /// <summary>Accepts the stored name and the C# name.</summary>
    public bool IsNamed(string name) => name == Name || name == Member.Name;

    public object? Get(object owner) => Member is FieldInfo field ? field.GetValue(owner) : ((PropertyInfo)Member).GetValue(owner);

    public void Set(object owner, object? value)
    {
        if (Member is FieldInfo field) field.SetValue(owner, value);
        else ((PropertyInfo)Member).SetValue(owner, value);
    }

    /// <summary>Whether the content of such an object can be replaced while the object itself stays.</summary>
    private static bool CanBeFilled(Type type) => !type.IsValueType && !type.IsArray && type != typeof(string)
        && !(type.IsInterface && type.IsGenericType && type.GetGenericTypeDefinition() is var kind && (kind == typeof(IReadOnlyList<>)
            || kind == typeof(IReadOnlyCollection<>) || kind == typeof(IEnumerable<>) || kind == typeof(IReadOnlyDictionary<,>)));

    private static IEnumerable<StoredMember> AllMembersOf(Type type) =>
        type.GetFields(BindingFlags.Instance | BindingFlags.Public).Cast<MemberInfo>()
            .Concat(type.GetProperties(BindingFlags.Instance | BindingFlags.Public)
                .Where(property => property.CanWrite && property.GetIndexParameters().Length == 0))
            .Select(member => new StoredMember(member, char.ToLowerInvariant(member.Name[0]) + member.Name[1..]));
}
