using System.Globalization;

namespace Pawnhollow.Localisation;

/// <summary>
/// Says which languages there are and which one is spoken now, and tells everybody who follows it. What is played has a
/// language of its own beside that of the interface.
/// </summary>
public sealed class LocaleManager : IStartable
{
    private readonly List<ILocaleHandler> localeHandlers = [];
    private readonly List<Glocale> locales = [];
    private readonly Log log;

    public LocaleManager(LocaleSettings localeSettings, IReadOnlyList<ILocaleHandler> handlers, Log log)
    {
        this.log = log;
        SetLocaleSettings(localeSettings);
        foreach (var handler in handlers) RegisterLocaleHandler(handler);
    }

    public Glocale DefaultLocale { get; private set; } = null!;

    public Glocale DefaultLocaleUI { get; private set; } = null!;

    public Glocale CurrentLocale { get; private set; } = null!;

    public Glocale CurrentLocaleUI { get; private set; } = null!;

    public IReadOnlyList<Glocale> AvailableLocales => locales;

    /// <summary>Begins anew with other settings. Listeners hear of it at the next change.</summary>
    public void SetLocaleSettings(LocaleSettings settings)
    {
        var locale = settings.DefaultLocale ?? throw new ArgumentException("Invalid locale settings: default locale must be defined");
        var localeUI = settings.DefaultLocaleUI
            ?? throw new ArgumentException("Invalid locale settings: default locale UI must be defined");
        locales.Clear();
        foreach (var one in settings.Locales) RegisterLocale(one);
        DefaultLocale = CurrentLocale = locale;
        DefaultLocaleUI = CurrentLocaleUI = localeUI;
    }

    void IStartable.Start() => Tell();

    /// <summary>Tells it the current locales at once.</summary>
    public void RegisterLocaleHandler(ILocaleHandler handler)
    {
        if (localeHandlers.Contains(handler)) throw new ArgumentException($"Locale Handler '{handler}' is already registered");
        var at = localeHandlers.FindIndex(other => other.Priority < handler.Priority);
        localeHandlers.Insert(at < 0 ? localeHandlers.Count : at, handler);
        Tell(handler);
    }

    public void UnregisterLocaleHandler(ILocaleHandler handler)
    {
        if (!localeHandlers.Remove(handler))
            throw new ArgumentException($"Impossible to unregister locale handler '{handler}' because it is not registered");
    }

    public bool IsLocaleHandlerRegistered(ILocaleHandler handler) => localeHandlers.Contains(handler);

    public void RegisterLocale(Glocale locale)
    {
        if (locales.Contains(locale)) throw new ArgumentException($"The given locale {locale} was already added");
        locales.Add(locale);
    }

    public void UnregisterLocale(Glocale locale)
    {
        var reason = !locales.Contains(locale) ? " cannot be removed: not found"
            : locale == CurrentLocale ? " is the current locale, it cannot be removed"
            : locale == CurrentLocaleUI ? " is the current UI locale, it cannot be removed"
            : null;
        if (reason is not null) throw new ArgumentException($"The given locale {locale}{reason}");
        locales.Remove(locale);
    }

    public bool IsAvailable(Glocale locale) => locales.Contains(locale);

    public bool IsAvailable(string cultureName) => GetLocale(cultureName) is not null;

    public bool IsAvailable(CultureInfo cultureInfo) => IsAvailable(cultureInfo.Name);

    /// <summary>The first one of exactly that name.</summary>
    public Glocale? GetLocale(string cultureName) => locales.Find(locale => locale.CultureName == cultureName);

    public Glocale? GetLocale(CultureInfo cultureInfo) => GetLocale(cultureInfo.Name);

    /// <summary>The locale of that name, or else of its language: "fr-FR" was chosen where the game knew more than one French.</summary>
    public Glocale? GetNearestLocale(string cultureName) => GetLocale(cultureName) ?? GetLocale(cultureName.Split('-')[0]);

    public void SetLocale(Glocale locale)
    {
        Expect(locale);
        if (locale == CurrentLocale) return;
        CurrentLocale = locale;
        Tell();
    }

    public void SetLocale(string cultureName) => SetLocale(Expect(cultureName, "locale name"));

    public void SetLocale(CultureInfo cultureInfo) => SetLocale(Expect(cultureInfo.Name, "culture info"));

    /// <summary>Changes the language of all that is read and heard, before the call returns.</summary>
    public void SetLocaleUI(Glocale locale)
    {
        Expect(locale);
        if (locale == CurrentLocaleUI) return;
        CurrentLocaleUI = locale;
        Tell();
    }

    public void SetLocaleUI(string cultureName) => SetLocaleUI(GetLocale(cultureName) ?? throw NotAvailable(cultureName));

    public void SetLocaleUI(CultureInfo cultureInfo) => SetLocaleUI(cultureInfo.Name);

    public void SetDefaultLocale(Glocale locale)
    {
        Expect(locale);
        DefaultLocale = locale;
    }

    public void SetDefaultLocale(string cultureName) => SetDefaultLocale(Expect(cultureName, "locale name"));

    public void SetDefaultLocale(CultureInfo cultureInfo) => SetDefaultLocale(Expect(cultureInfo.Name, "culture info"));

    public void SetDefaultLocaleUI(Glocale locale)
    {
        Expect(locale);
        DefaultLocaleUI = locale;
    }

    public void SetDefaultLocaleUI(string cultureName) => SetDefaultLocaleUI(Expect(cultureName, "locale name"));

    public void SetDefaultLocaleUI(CultureInfo cultureInfo) => SetDefaultLocaleUI(Expect(cultureInfo.Name, "culture info"));

    private static ArgumentOutOfRangeException NotAvailable(string cultureName) =>
        new(null, $"The given locale ({cultureName}) is not available in the current settings");

    private void Expect(Glocale locale)
    {
        if (!IsAvailable(locale)) throw NotAvailable(locale.CultureName);
    }

    private Glocale Expect(string cultureName, string what) => GetLocale(cultureName)
        ?? throw new ArgumentOutOfRangeException(null, $"The given {what} ({cultureName}) does not correspond to any existing locale");

    private void Tell()
    {
        foreach (var handler in localeHandlers.ToArray()) Tell(handler);
    }

    /// <summary>One that fails must not keep the others in the old language.</summary>
    private void Tell(ILocaleHandler handler)
    {
        try
        {
            handler.OnLocaleSet(CurrentLocale, CurrentLocaleUI);
        }
        catch (Exception exception)
        {
            log.Error(exception, $"{handler} can't follow the language to {CurrentLocaleUI}");
        }
    }
}
