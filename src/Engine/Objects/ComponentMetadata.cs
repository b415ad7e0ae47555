using System.Collections.Concurrent;
using System.Reflection;

namespace Pawnhollow.Engine;

/// <summary>What the engine has to know of a class of components: which calls it takes and which references it wants.</summary>
internal sealed class ComponentMetadata
{
    private static readonly ConcurrentDictionary<Type, ComponentMetadata> Known = new();

    private readonly List<(FieldInfo? Field, PropertyInfo? Property, ReferenceAttribute Wish)> references = [];

    private ComponentMetadata(Type type)
    {
        Steps = Overrides(type, "Update");
        Animates = Overrides(type, "UpdateAnimation");
        LateSteps = Overrides(type, "LateUpdate");
        FixedSteps = Overrides(type, "FixedUpdate");
        IsNoted = type.GetMethods(BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public)
            .Where(method => method.Name == "Draw" && method.IsVirtual)
            .All(method => method.DeclaringType!.Assembly == typeof(ComponentMetadata).Assembly);
        foreach (var member in TypeMembers.AllOf(type))
        {
            if (member.GetCustomAttribute<ReferenceAttribute>() is { } wish)
                references.Add((member as FieldInfo, member as PropertyInfo, wish));
        }
    }

    public bool Steps { get; }
    public bool Animates { get; }
    public bool LateSteps { get; }
    public bool FixedSteps { get; }

    /// <summary>Whether it draws as a class of the engine does, if at all: all that those draw is noted.</summary>
    public bool IsNoted { get; }

    public static ComponentMetadata Of(Type type) => Known.GetOrAdd(type, static type => new ComponentMetadata(type));

    public void FillReferences(Component component)
    {
        foreach (var (field, property, wish) in references)
        {
            if ((field is not null ? field.GetValue(component) : property!.GetValue(component)) is not null) continue;
            var type = field?.FieldType ?? property!.PropertyType;
            if (Find(component.GameObject, type, wish) is { } found)
            {
                if (field is not null) field.SetValue(component, found);
                else property!.SetValue(component, found);
            }
            else if (!wish.Optional)
            {
                var name = wish is ChildAttribute { Name: { } child } ? $" named \"{child}\"" : "";
                throw new MissingReferenceException(
                    $"Missing {field?.Name ?? property!.Name}: a {type.Name}{name} was expected {Place(wish)} {component.GameObject.Path}.");
            }
        }
    }

    private static object? Find(GameObject gameObject, Type type, ReferenceAttribute wish) => wish switch
    {
        ParentAttribute => gameObject.FindAbove(type),
        ChildAttribute { Name: { } name } when gameObject.Child(name) is { } child => type == typeof(GameObject) ? child : child.Find(type),
        ChildAttribute { Name: null } => gameObject.FindBelow(type, true),
        SelfAttribute => gameObject.Find(type),
        _ => null,
    };

    private static string Place(ReferenceAttribute wish) => wish switch
    {
        ParentAttribute => "above",
        ChildAttribute => "in or below",
        _ => "in",
    };

    private static bool Overrides(Type type, string method) => type
        .GetMethod(method, BindingFlags.Instance | BindingFlags.NonPublic, Type.EmptyTypes)!.DeclaringType != typeof(Component);
}
