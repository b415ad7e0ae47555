using System.Reflection;

namespace Pawnhollow.Shelf;

/// <summary>Tells those who write tools for the texts what can be localised, and by whom. All lists are in the order of the names.</summary>
public static class LocalizationUtils
{
    private const BindingFlags Any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private static readonly Lazy<Assembly[]> Rooms = new(() =>
        [.. AppDomain.CurrentDomain.GetAssemblies().Where(room => room.GetName().Name!.StartsWith("Pawnhollow.", StringComparison.Ordinal))]);

    /// <summary>What a text or another value of the language can be put into.</summary>
    public static IReadOnlyList<Type> LocalizableTypes { get; } = [typeof(Font), typeof(Picture), typeof(Sound), typeof(string)];

    /// <summary>Who keeps the values of each of these types.</summary>
    public static IReadOnlyList<Type> LocalizableManagerTypes { get; } = Fill(typeof(LocalizationTypeManager<>));

    public static IReadOnlyList<Type> LocalizableBundleTypes { get; } = Fill(typeof(LocalizationBundle<>));

    /// <summary>The installers that let a game have values of another type.</summary>
    public static IReadOnlyList<Type> LocalizablePluginTypes => field ??=
        Sort(ReflectionUtils.GetAllTypesExtendingGeneric(Rooms.Value, typeof(Installer<>)).Where(type => !type.IsAbstract
            && type.BaseType!.GetGenericArguments().FirstOrDefault()?.IsAssignableTo(typeof(ILocalizationTypeManager)) == true));

    public static IReadOnlyList<Type> SupportedLocalizationBundleParserTypes =>
        field ??= Sort(ReflectionUtils.GetAllTypesImplementing(Rooms.Value, typeof(ILocalizationBundleParser)));

    /// <summary>Components whose members are not for people, whatever their types.</summary>
    public static IReadOnlyList<Type> ExcludedLocalizableComponentTypes { get; } = [typeof(Localizer)];

    /// <summary>Texts by which things are found, and which are never read by people.</summary>
    public static IReadOnlyList<string> ExcludedLocalizableFieldAndPropertyNames { get; } = ["Name", "Tag", "Layer", "FontName"];

    /// <summary>Each is made when it is asked for.</summary>
    public static IEnumerable<ILocalizationTypeManager> InstantiateLocalizationTypeManagers() =>
        LocalizableManagerTypes.Select(type => (ILocalizationTypeManager)Activator.CreateInstance(type)!);

    /// <param name="services">Have what the parsers need, such as the files of the game.</param>
    public static IEnumerable<ILocalizationBundleParser> InstantiateLocalizationBundleParsers(Container services) =>
        SupportedLocalizationBundleParserTypes.Select(type => MakeParser(type, services));

    /// <summary>Null when no values of that type can be localised.</summary>
    public static Type? GetLocalizationManagerType(Type localizationType) => Find(LocalizableManagerTypes, localizationType);

    /// <inheritdoc cref="GetLocalizationManagerType"/>
    public static Type? GetLocalizationBundleType(Type? localizationType) => Find(LocalizableBundleTypes, localizationType);

    public static Type? GetLocalizationBundleType(string localizationTypeName) =>
        GetLocalizationBundleType(GetLocalizationType(localizationTypeName));

    public static Type? GetLocalizationType(string localizationTypeName) =>
        LocalizableTypes.FirstOrDefault(type => type.Name == localizationTypeName);

    /// <summary>The forms of files from which values of that type can be read.</summary>
    public static IReadOnlyList<string> GetSupportedExternalBundleFormats(Type localizationType, Container services) =>
        [.. InstantiateLocalizationBundleParsers(services).Where(parser => parser.LocalizationType == localizationType)
            .Select(parser => parser.ExternalBundleFormat)];

    /// <summary>The bundle that is read from files of that form.</summary>
    public static Type GetSupportedExternalBundleType(string externalBundleFormat, Container services)
    {
        var parser = InstantiateLocalizationBundleParsers(services).FirstOrDefault(parser => parser.ExternalBundleFormat == externalBundleFormat)
            ?? throw new KeyNotFoundException($"External bundle format '{externalBundleFormat}' is not supported");
        return GetLocalizationBundleType(parser.LocalizationType)!;
    }

    public static bool IsLocalizable(Type type) => type.IsAssignableTo(typeof(ILocalizable)) || LocalizableTypes.Contains(type);

    /// <summary>Whether objects of that type can have members that are localised.</summary>
    public static bool IsLocalizableHolderType(Type type) => type.IsSubclassOf(typeof(Component)) || type.IsAssignableTo(typeof(ILocalizable));

    /// <summary>The members of a component, or of a localisable object, that a text or another value can be put into.</summary>
    public static IReadOnlyList<string> GetLocalizableFields(Type type)
    {
        if (!IsLocalizableHolderType(type)) throw new ArgumentException($"The given type {type.Name} is not of type Component nor ILocalizable");
        var fields = type.GetFields(Any).Where(field => IsLocalizable(field.FieldType)).Select(field => field.Name);
        var properties = type.GetProperties(Any).Where(property => property.CanWrite && IsLocalizable(property.PropertyType))
            .Select(property => property.Name);
        // What the compiler keeps behind a property has a name that nobody can write.
        return [.. fields.Concat(properties).Where(name => !name.StartsWith('<')).Except(ExcludedLocalizableFieldAndPropertyNames)];
    }

    public static IEnumerable<Component> GetLocalizableComponents(GameObject gameObject) =>
        gameObject.Components.Where(component => GetLocalizableFields(component.GetType()).Count > 0);

    /// <summary>Whether a locale would be based on itself, if it were based on the other.</summary>
    public static bool HasCircularDependencies(Glocale locale, Glocale? potentialBaseLocale) =>
        potentialBaseLocale?.Chain.Contains(locale) == true;

    private static Type[] Fill(Type openGeneric) => [.. LocalizableTypes.Select(type => openGeneric.MakeGenericType(type))];

    private static Type? Find(IReadOnlyList<Type> types, Type? localizationType) =>
        types.FirstOrDefault(type => type.GetGenericArguments()[0] == localizationType);

    private static ILocalizationBundleParser MakeParser(Type type, Container services)
    {
        using var own = new Container(services);
        own.Bind(type);
        return (ILocalizationBundleParser)own.Get(type);
    }

    private static Type[] Sort(IEnumerable<Type> types) => [.. types.OrderBy(type => type.Name, StringComparer.Ordinal)];
}
