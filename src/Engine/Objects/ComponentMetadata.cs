using System.Collections.Concurrent;
using System.Reflection;

namespace Pawnhollow.Engine;

/// <summary>Cached reflection data of a component class: which frame callbacks it overrides and which references it needs.</summary>
internal sealed class ComponentMetadata
{
    private static readonly ConcurrentDictionary<Type, ComponentMetadata> Cache = new();

    private readonly List<(FieldInfo? Field, PropertyInfo? Property, ReferenceAttribute Attribute)> references = [];

    private ComponentMetadata(Type type)
    {
        HasUpdate = Overrides(type, "Update");
        HasUpdateAnimation = Overrides(type, "UpdateAnimation");
        HasLateUpdate = Overrides(type, "LateUpdate");
        IsRecordable = type.GetMethods(BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public)
            .Where(method => method.Name == "Draw" && method.IsVirtual)
            .All(method => method.DeclaringType!.Assembly == typeof(ComponentMetadata).Assembly);
        foreach (var member in TypeMembers.AllOf(type))
        {
            if (member.GetCustomAttribute<ReferenceAttribute>() is { } attribute)
                references.Add((member as FieldInfo, member as PropertyInfo, attribute));
        }
    }

    public bool HasUpdate { get; }
    public bool HasUpdateAnimation { get; }
    public bool HasLateUpdate { get; }

    /// <summary>
    /// Whether the class has no Draw method from outside the engine. The engine's own methods report all that they draw to the display
    /// list.
    /// </summary>
    public bool IsRecordable { get; }

    public static ComponentMetadata Of(Type type) => Cache.GetOrAdd(type, static type => new ComponentMetadata(type));

    public void FillReferences(Component component)
    {
        foreach (var (field, property, attribute) in references)
        {
            if ((field is not null ? field.GetValue(component) : property!.GetValue(component)) is not null) continue;
            var type = field?.FieldType ?? property!.PropertyType;
            if (Find(component.GameObject, type, attribute) is { } found)
            {
                if (field is not null) field.SetValue(component, found);
                else property!.SetValue(component, found);
            }
            else if (!attribute.Optional)
            {
                var name = attribute is ChildAttribute { Name: { } child } ? $" named \"{child}\"" : "";
                throw new MissingReferenceException(
                    $"Missing {field?.Name ?? property!.Name}: a {type.Name}{name} was expected "
                    + $"{DescribeLocation(attribute)} {component.GameObject.Path}.");
            }
        }
    }

    private static object? Find(GameObject gameObject, Type type, ReferenceAttribute attribute) => attribute switch
    {
        ParentAttribute => gameObject.FindAbove(type),
        ChildAttribute { Name: { } name } when gameObject.Child(name) is { } child => type == typeof(GameObject) ? child : child.Find(type),
        ChildAttribute { Name: null } => gameObject.FindBelow(type, true),
        SelfAttribute => gameObject.Find(type),
        _ => null,
    };

    private static string DescribeLocation(ReferenceAttribute attribute) => attribute switch
    {
        ParentAttribute => "above",
        ChildAttribute => "in or below",
        _ => "in",
    };

    private static bool Overrides(Type type, string method) => type
        .GetMethod(method, BindingFlags.Instance | BindingFlags.NonPublic, Type.EmptyTypes)!.DeclaringType != typeof(Component);
}
