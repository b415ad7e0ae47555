using System.Reflection;

namespace Pawnhollow.Shelf;

/// <summary>Lists localisable types and members for localisation tools. The lists of types are sorted by name.</summary>
public static class LocalizationUtils
{
    private const BindingFlags Any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private static readonly Lazy<Assembly[]> Assemblies = new(() =>
        [.. AppDomain.CurrentDomain.GetAssemblies()
            .Where(assembly => assembly.GetName().Name!.StartsWith("Pawnhollow.", StringComparison.Ordinal))]);

    /// <summary>The types whose values can differ by language.</summary>
    public static IReadOnlyList<Type> LocalizableTypes { get; } = Sort(new LocaleSettings().LocalizationTypes);

    public static IReadOnlyList<Type> LocalizableBundleTypes { get; } =
        [.. LocalizableTypes.Select(type => typeof(LocalizationBundle<>).MakeGenericType(type))];

    public static IReadOnlyList<Type> SupportedLocalizationBundleParserTypes =>
        field ??= Sort(ReflectionUtils.GetAllTypesImplementing(Assemblies.Value, typeof(ILocalizationBundleParser)));

    /// <summary>Components whose members are never localised, whatever their types.</summary>
    public static IReadOnlyList<Type> ExcludedLocalizableComponentTypes { get; } = [typeof(Localizer)];

    /// <summary>Names of members that hold identifiers, not text for display.</summary>
    public static IReadOnlyList<string> ExcludedLocalizableFieldAndPropertyNames { get; } = ["Name", "Tag", "Layer", "FontName"];

    /// <param name="services">Must provide what the parsers need, such as the game's files.</param>
    public static IEnumerable<ILocalizationBundleParser> InstantiateLocalizationBundleParsers(Container services) =>
        SupportedLocalizationBundleParserTypes.Select(type => MakeParser(type, services));

    /// <summary>Returns null if values of that type can't be localised.</summary>
    public static Type? GetLocalizationBundleType(Type? localizationType) =>
        LocalizableBundleTypes.FirstOrDefault(type => type.GetGenericArguments()[0] == localizationType);

    public static Type? GetLocalizationBundleType(string localizationTypeName) =>
        GetLocalizationBundleType(GetLocalizationType(localizationTypeName));

    public static Type? GetLocalizationType(string localizationTypeName) =>
        LocalizableTypes.FirstOrDefault(type => type.Name == localizationTypeName);

    /// <summary>The file formats from which values of that type can be read.</summary>
    public static IReadOnlyList<string> GetSupportedExternalBundleFormats(Type localizationType, Container services) =>
        [.. InstantiateLocalizationBundleParsers(services).Where(parser => parser.LocalizationType == localizationType)
            .Select(parser => parser.ExternalBundleFormat)];

    /// <summary>The bundle type that is read from files of that format.</summary>
    public static Type GetSupportedExternalBundleType(string externalBundleFormat, Container services)
    {
        var parser = InstantiateLocalizationBundleParsers(services).FirstOrDefault(parser => parser.ExternalBundleFormat == externalBundleFormat)
            ?? throw new KeyNotFoundException($"External bundle format '{externalBundleFormat}' is not supported");
        return GetLocalizationBundleType(parser.LocalizationType)!;
    }

    public static bool IsLocalizable(Type type) => type.IsAssignableTo(typeof(ILocalizable)) || LocalizableTypes.Contains(type);

    /// <summary>Whether objects of that type can have localised members.</summary>
    public static bool IsLocalizableHolderType(Type type) => type.IsSubclassOf(typeof(Component)) || type.IsAssignableTo(typeof(ILocalizable));

    /// <summary>Names of the localisable fields and properties of a component or <see cref="ILocalizable"/>.</summary>
    public static IReadOnlyList<string> GetLocalizableFields(Type type)
    {
        if (!IsLocalizableHolderType(type)) throw new ArgumentException($"The given type {type.Name} is not of type Component nor ILocalizable");
        var fields = type.GetFields(Any).Where(field => IsLocalizable(field.FieldType)).Select(field => field.Name);
        var properties = type.GetProperties(Any).Where(property => property.CanWrite && IsLocalizable(property.PropertyType))
            .Select(property => property.Name);
        // Exclude the compiler's backing fields of properties: their names can't be written in code.
        return [.. fields.Concat(properties).Where(name => !name.StartsWith('<')).Except(ExcludedLocalizableFieldAndPropertyNames)];
    }

    public static IEnumerable<Component> GetLocalizableComponents(GameObject gameObject) =>
        gameObject.Components.Where(component => GetLocalizableFields(component.GetType()).Count > 0);

    /// <summary>Whether basing the locale on the other one would create a cycle.</summary>
    public static bool HasCircularDependencies(Glocale locale, Glocale? potentialBaseLocale) =>
        potentialBaseLocale?.Chain.Contains(locale) == true;

    private static ILocalizationBundleParser MakeParser(Type type, Container services)
    {
        using var own = new Container(services);
        own.Bind(type);
        return (ILocalizationBundleParser)own.Get(type);
    }

    private static Type[] Sort(IEnumerable<Type> types) => [.. types.OrderBy(type => type.Name, StringComparer.Ordinal)];
}
