namespace Pawnhollow.Localisation;

/// <summary>Which languages there are, and in which the game begins.</summary>
public sealed class LocaleSettings
{
    /// <summary>The language of what is played.</summary>
    public Glocale? DefaultLocale { get; set; }

    /// <summary>The language of what is read and heard.</summary>
    public Glocale? DefaultLocaleUI { get; set; }

    public LocaleManagementPolicy LocaleManagementPolicy { get; init; } = LocaleManagementPolicy.AutoCascade;

    public IReadOnlyList<Glocale> Locales { get; init; } = [];

    public IReadOnlyList<RemoteLocale> RemoteLocales { get; init; } = [];

    public IEnumerable<Glocale?> DownloadableLocales => RemoteLocales.Select(remote => remote.Locale);
}
