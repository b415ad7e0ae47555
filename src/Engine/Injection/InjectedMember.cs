using System.Collections.Concurrent;
using System.Reflection;

namespace Pawnhollow.Engine;

/// <summary>A member marked with <see cref="InjectAttribute"/>. Cached for each type, so that reflection runs only once.</summary>
internal sealed class InjectedMember
{
    private static readonly ConcurrentDictionary<Type, InjectedMember[]> Known = new();

    private readonly FieldInfo? field;
    private readonly PropertyInfo? property;

    private InjectedMember(MemberInfo member)
    {
        field = member as FieldInfo;
        property = member as PropertyInfo;
        Name = member.Name;
        Type = field?.FieldType ?? property!.PropertyType;
        IsOptional = member.GetCustomAttribute<InjectAttribute>()!.Optional;
    }

    public string Name { get; }
    public Type Type { get; }
    public bool IsOptional { get; }

    public static InjectedMember[] Of(Type type) => Known.GetOrAdd(type, static type =>
        [.. TypeMembers.AllOf(type).Where(member => member.IsDefined(typeof(InjectAttribute))).Select(member => new InjectedMember(member))]);

    public void Set(object target, object value)
    {
        if (field is not null) field.SetValue(target, value);
        else property!.SetValue(target, value);
    }
}
