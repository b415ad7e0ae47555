namespace Pawnhollow.Localisation;

/// <summary>The available languages and the default ones.</summary>
public sealed class LocaleSettings
{
    /// <summary>Default language of the played content.</summary>
    public Glocale? DefaultLocale { get; set; }

    /// <summary>Default language of the interface, for texts and sounds.</summary>
    public Glocale? DefaultLocaleUI { get; set; }

    public LocaleManagementPolicy LocaleManagementPolicy { get; init; } = LocaleManagementPolicy.AutoCascade;

    public IReadOnlyList<Glocale> Locales { get; init; } = [];

    public IReadOnlyList<RemoteLocale> RemoteLocales { get; init; } = [];

    public IEnumerable<Glocale?> DownloadableLocales => RemoteLocales.Select(remote => remote.Locale);
}
