/*
 * Keeps registered localizers and localizable objects in the language of the interface. Nothing is
 * localised until both Start and a first OnLocaleSet have happened; they may come in either order,
 * and the second one runs Update over both lists. Objects registered after that are localised at
 * once. Members are set in Localize(Glocale, LocalizedField), which takes strings from Texts and
 * other values from LocalizationManager.
 */
namespace Pawnhollow.Localisation;

/// <summary>Updates all active localizers when the language of the game changes.</summary>
public sealed class LocalizerManager(LocalizationManager localizationManager, Texts texts, Log log) : ILocaleHandler, IStartable
{
    private readonly List<ILocalizer> localizers = [];
    private readonly List<ILocalizable> localizables = [];
    /// <summary>
    /// Holds each type and key already reported, so a key missing in several locales is logged only
    /// for the first.
    /// </summary>
    private readonly HashSet<(Type, string)> missingKeys = [];
    private Glocale? localeUI;
    private bool started;

    /// <summary>Runs after the manager that loads the texts (priority 0).</summary>
    public int Priority => -10;

    void IStartable.Start()
    {
        if (started) return;
        started = true;
        Update();
    }

    public void OnLocaleSet(Glocale locale, Glocale localeUI)
    {
        // A change of only the played content's locale ends here, as localizers follow the
        // interface.
        if (localeUI == this.localeUI) return;
        this.localeUI = localeUI;
        Update();
    }

    public void Register(ILocalizer localizer)
    {
        // An object that is both goes only into localizables, so a change of language reaches it
        // once. Unregister makes the same test to search the right list.
        if (localizer is ILocalizable localizable)
        {
            Register(localizable);
            return;
        }
        localizer.Initialize();
        localizers.Add(localizer);
        if (started && localeUI is not null) localizer.Localize(localeUI);
    }

    public void Unregister(ILocalizer localizer)
    {
        if (localizer is ILocalizable localizable) Unregister(localizable);
        else localizers.Remove(localizer);
    }

    public void Register(ILocalizable localizable)
    {
        localizables.Add(localizable);
        Initialize(localizable);
        if (started && localeUI is not null) Update(localeUI, localizable);
    }

    public void Unregister(ILocalizable localizable) => localizables.Remove(localizable);

    /// <summary>Finds the localised members of an object. Call it before the first localisation.</summary>
    public void Initialize(ILocalizable localizable)
    {
        foreach (var field in localizable.LocalizedFields) field.Initialize(localizable);
    }

    public void Localize(ILocalizable localizable)
    {
        if (localeUI is not null) Localize(localeUI, localizable);
    }

    public void Localize(Glocale locale, ILocalizable localizable)
    {
        foreach (var field in localizable.LocalizedFields) Localize(locale, field);
    }

    /// <summary>Localises a member. A failure is logged, so that the rest of the screen still changes its language.</summary>
    public void Localize(Glocale locale, LocalizedField field)
    {
        // A field whose member was not found has no type and is skipped.
        if (field.FieldType is not { } type) return;
        try
        {
            if (field.IsNested)
            {
                foreach (var below in field.NestedObjects) Localize(locale, below);
            }
            else if (type == typeof(string))
            {
                field.SetValue(texts.Get(field.Key, locale, field.Arguments));
            }
            else if (localizationManager.ContainsKey(type, field.Key, locale) || !localizationManager.IsSupported(type))
            {
                field.SetValue(localizationManager.GetObject(type, field.Key, locale));
            }
            else if (missingKeys.Add((type, field.Key)))
            {
                // For "fr" with the base locale "en", the message ends in "missing in fr and en".
                log.Error($"{field} needs the {type.Name} \"{field.Key}\", which is missing in {string.Join(" and ", locale.Chain)}.");
            }
        }
        catch (Exception exception)
        {
            log.Error(exception, $"{field} can't be set to \"{field.Key}\" in {locale}");
        }
    }

    private void Update()
    {
        if (!started || localeUI is not { } locale) return;
        // Iterates over a copy, because a localizer may register or unregister others meanwhile,
        // and changing the list would break the loop.
        foreach (var localizer in localizers.ToArray())
        {
            try
            {
                localizer.Localize(locale);
            }
            catch (Exception exception)
            {
                log.Error(exception, $"{localizer} can't be localised in {locale}");
            }
        }
        foreach (var localizable in localizables.ToArray()) Update(locale, localizable);
    }

    private void Update(Glocale locale, ILocalizable localizable)
    {
        Localize(locale, localizable);
        // Runs after the members are set, so the object's own Localize already sees the new
        // values.
        if (localizable is ILocalizer localizer) localizer.Localize(locale);
    }
}
