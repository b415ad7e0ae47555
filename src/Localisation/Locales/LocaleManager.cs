namespace Pawnhollow.Localisation;

/// <summary>
/// Manages the available languages and the current one, and notifies handlers of changes. The played content can have another locale than
/// the interface.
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

    /// <summary>Replaces all locales and the current language. Handlers are notified only at the next change.</summary>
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

    void IStartable.Start() => Notify();

    /// <summary>Adds a handler and notifies it at once of the current locales.</summary>
    public void RegisterLocaleHandler(ILocaleHandler handler)
    {
        if (localeHandlers.Contains(handler)) throw new ArgumentException($"Locale Handler '{handler}' is already registered");
        var at = localeHandlers.FindIndex(other => other.Priority < handler.Priority);
        localeHandlers.Insert(at < 0 ? localeHandlers.Count : at, handler);
        Notify(handler);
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

    /// <summary>Returns the first locale with exactly this name, or null.</summary>
    public Glocale? GetLocale(string cultureName) => locales.Find(locale => locale.CultureName == cultureName);

    /// <summary>
    /// Returns the locale with this name, or that of the language without region. Old profiles may contain "fr-FR", from when the game had
    /// several variants of French.
    /// </summary>
    public Glocale? GetNearestLocale(string cultureName) => GetLocale(cultureName) ?? GetLocale(cultureName.Split('-')[0]);

    public void SetLocale(Glocale locale)
    {
        ThrowIfNotAvailable(locale);
        if (locale == CurrentLocale) return;
        CurrentLocale = locale;
        Notify();
    }

    /// <summary>Changes the language of all texts and sounds before the call returns.</summary>
    public void SetLocaleUI(Glocale locale)
    {
        ThrowIfNotAvailable(locale);
        if (locale == CurrentLocaleUI) return;
        CurrentLocaleUI = locale;
        Notify();
    }

    public void SetLocaleUI(string cultureName) => SetLocaleUI(GetLocale(cultureName) ?? throw NotAvailable(cultureName));

    public void SetDefaultLocale(Glocale locale)
    {
        ThrowIfNotAvailable(locale);
        DefaultLocale = locale;
    }

    public void SetDefaultLocaleUI(Glocale locale)
    {
        ThrowIfNotAvailable(locale);
        DefaultLocaleUI = locale;
    }

    private static ArgumentOutOfRangeException NotAvailable(string cultureName) =>
        new(null, $"The given locale ({cultureName}) is not available in the current settings");

    private void ThrowIfNotAvailable(Glocale locale)
    {
        if (!IsAvailable(locale)) throw NotAvailable(locale.CultureName);
    }

    private void Notify()
    {
        foreach (var handler in localeHandlers.ToArray()) Notify(handler);
    }

    /// <summary>Notifies a handler. A failure is logged, so that the other handlers still change the language.</summary>
    private void Notify(ILocaleHandler handler)
    {
        try
        {
            handler.OnLocaleSet(CurrentLocale, CurrentLocaleUI);
        }
        catch (Exception exception)
        {
            log.Error(exception, $"{handler} could not change the language to {CurrentLocaleUI}");
        }
    }
}
