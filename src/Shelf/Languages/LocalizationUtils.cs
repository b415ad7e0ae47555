using System.Reflection;

namespace Pawnhollow.Shelf;

/// <summary>Tells those who write tools for the texts what can be localised.</summary>
public static class LocalizationUtils
{
    private const BindingFlags Any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private static readonly Type[] ValueTypes = [typeof(string), typeof(Picture), typeof(Sound), typeof(Font)];

    /// <summary>Texts by which things are found, and which are never read by people.</summary>
    private static readonly string[] Excluded = ["Name", "Tag", "Layer", "FontName"];

    public static bool IsLocalizable(Type type) => type.IsAssignableTo(typeof(ILocalizable)) || ValueTypes.Contains(type);

    /// <summary>The members of a component, or of a localisable object, that a text or another value can be put into.</summary>
    public static IReadOnlyList<string> GetLocalizableFields(Type type)
    {
        if (!type.IsSubclassOf(typeof(Component)) && !type.IsAssignableTo(typeof(ILocalizable)))
            throw new ArgumentException($"The given type {type.Name} is not of type Component nor ILocalizable");
        var fields = type.GetFields(Any).Where(field => IsLocalizable(field.FieldType)).Select(field => field.Name);
        var properties = type.GetProperties(Any).Where(property => property.CanWrite && IsLocalizable(property.PropertyType))
            .Select(property => property.Name);
        // What the compiler keeps behind a property has a name that nobody can write.
        return [.. fields.Concat(properties).Where(name => !name.StartsWith('<')).Except(Excluded)];
    }

    public static IEnumerable<Component> GetLocalizableComponents(Thing thing) =>
        thing.Components.Where(component => GetLocalizableFields(component.GetType()).Count > 0);

    /// <summary>Whether a locale would be based on itself, if it were based on the other.</summary>
    public static bool HasCircularDependencies(Glocale locale, Glocale? potentialBaseLocale) =>
        potentialBaseLocale?.Chain.Contains(locale) == true;
}
