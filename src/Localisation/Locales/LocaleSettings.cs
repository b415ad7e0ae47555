namespace Pawnhollow.Localisation;

/// <summary>The available languages and the default ones.</summary>
public sealed class LocaleSettings
{
    /// <summary>Default language of the played content.</summary>
    public Glocale? DefaultLocale { get; set; }

    /// <summary>Default language of the interface, for texts and sounds.</summary>
    public Glocale? DefaultLocaleUI { get; set; }

    public LocaleManagementPolicy LocaleManagementPolicy { get; init; } = LocaleManagementPolicy.AutoCascade;

    /// <summary>Types of values that can differ by language, in the order in which a key without a type is looked up.</summary>
    public IReadOnlyList<Type> LocalizationTypes { get; init; } = [typeof(string), typeof(Picture), typeof(Sound), typeof(Font)];

    public IReadOnlyList<Glocale> Locales { get; init; } = [];

    public IReadOnlyList<RemoteLocale> RemoteLocales { get; init; } = [];

    public IEnumerable<Glocale?> DownloadableLocales => RemoteLocales.Select(remote => remote.Locale);
}
