using System.Collections.Concurrent;
using System.Reflection;

namespace Pawnhollow.Core;

/// <summary>A member of a class that is kept, under the name that it has in files.</summary>
public sealed class StoredMember
{
    private static readonly ConcurrentDictionary<Type, StoredMember[]> Known = new();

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
        if (!HasSetter && !IsFilled(Type))
            throw new ArgumentException($"{this} would be lost when it is read: give it a setter.", nameof(member));
        IsNullable = nullability.WriteState != NullabilityState.NotNull;
    }

    /// <summary>The name in the file.</summary>
    public string Name { get; }

    public MemberInfo Member { get; }

    public Type Type { get; }

    /// <summary>Whether it may hold nothing. One that may not keeps its value when a file holds nothing for it.</summary>
    public bool IsNullable { get; }

    /// <summary>Whether the member can be set. Without a setter the object that it holds stays, and is filled anew.</summary>
    public bool HasSetter { get; }

    /// <summary>The marked members, those of base types first. A plain value such as a point is stored whole, without marks.</summary>
    public static IReadOnlyList<StoredMember> Of(Type type) => Known.GetOrAdd(type, static type =>
    {
        var members = new Dictionary<string, StoredMember>();
        foreach (var member in TypeMembers.AllOf(type))
        {
            if (member.GetCustomAttribute<StoredAttribute>()?.Name is { } name) members[name] = new StoredMember(member, name);
        }
        return members.Count > 0 || !type.IsValueType ? [.. members.Values] : [.. Whole(type)];
    });

    /// <summary>The name under which a class is stored: its own mark, or that of the nearest base type, or what it is called.</summary>
    public static string NameOf(Type type)
    {
        for (var one = type; one is not null; one = one.BaseType)
        {
            if (one.GetCustomAttribute<StoredAttribute>() is { } stored) return stored.Name;
        }
        return type.Name;
    }

    public override string ToString() => $"{Member.DeclaringType!.Name}.{Member.Name}";

    /// <summary>Whether it is called so in the file or in the code.</summary>
    public bool IsNamed(string name) => name == Name || name == Member.Name;

    public object? Get(object owner) => Member is FieldInfo field ? field.GetValue(owner) : ((PropertyInfo)Member).GetValue(owner);

    public void Set(object owner, object? value)
    {
        if (Member is FieldInfo field) field.SetValue(owner, value);
        else ((PropertyInfo)Member).SetValue(owner, value);
    }

    /// <summary>Whether what an object of that type holds can be replaced while the object itself stays.</summary>
    private static bool IsFilled(Type type) => !type.IsValueType && !type.IsArray && type != typeof(string)
        && !(type.IsInterface && type.IsGenericType && type.GetGenericTypeDefinition() is var kind && (kind == typeof(IReadOnlyList<>)
            || kind == typeof(IReadOnlyCollection<>) || kind == typeof(IEnumerable<>) || kind == typeof(IReadOnlyDictionary<,>)));

    private static IEnumerable<StoredMember> Whole(Type type) =>
        type.GetFields(BindingFlags.Instance | BindingFlags.Public).Cast<MemberInfo>()
            .Concat(type.GetProperties(BindingFlags.Instance | BindingFlags.Public)
                .Where(property => property.CanWrite && property.GetIndexParameters().Length == 0))
            .Select(member => new StoredMember(member, char.ToLowerInvariant(member.Name[0]) + member.Name[1..]));
}
