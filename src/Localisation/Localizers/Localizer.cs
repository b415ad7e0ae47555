using System.Collections;

namespace Pawnhollow.Localisation;

/// <summary>
/// Localises members of the components on the same object: texts, pictures, sounds and fonts. For a label in the interface, use the shorter
/// <c>new Label().Localized("Title.Play")</c>.
/// </summary>
/// <example><code>
/// new GameObject("Sign", new WorldText(), new Localizer("Sign.Exit"))
/// new GameObject("Battle views", new BattleViewSystem(), new Localizer { { "BattleText", "Battle.Title" } })
/// </code></example>
public class Localizer : Component, ILocalizer, IEnumerable<LocalizedField>
{
    private const string Text = "Text";

    private readonly List<(Component? Component, LocalizedField Field)> fields = [];
    private ILocalizerCallbackReceiver[] receivers = [];
    [Inject] private LocalizerManager localizerManager = null!;

    public Localizer()
    {
    }

    /// <summary>Localises the <c>Text</c> of a component on the same object.</summary>
    public Localizer(string key, params object[] arguments) => fields.Add((null, new LocalizedField(Text, key, arguments)));

    /// <summary>The locale in which the members are now; null before the first localisation.</summary>
    public Glocale? Locale { get; set; }

    public IEnumerable<LocalizedField> LocalizedFields => fields.Select(one => one.Field);

    /// <summary>Adds a member of the first component on the same object that has a property of this name.</summary>
    public void Add(string fieldName, string key, params object[] arguments) =>
        fields.Add((null, new LocalizedField(fieldName, key, arguments)));

    public void AddField(Component component, string fieldName, string key = "", params object[] arguments)
    {
        if (component.GameObject != GameObject)
        {
            Game.Log.Error($"The component {component.GetType().Name} can't be localised: it is not on the object {GameObject.Name} "
                + "of this localizer.");
            return;
        }
        var field = new LocalizedField(fieldName, key, arguments);
        fields.Add((component, field));
        UpdateField(component, field);
    }

    public void RemoveField(Component component, string fieldName)
    {
        var at = fields.FindIndex(one => (one.Component ?? one.Field.Container) == component && one.Field.Name == fieldName);
        if (at >= 0) fields.RemoveAt(at);
    }

    /// <summary>Changes the key of the localised text, and updates the text at once.</summary>
    public void SetText(string key, params object[] arguments)
    {
        var field = fields.Find(one => one.Field.Name == Text).Field;
        if (field is null) fields.Add((null, field = new LocalizedField(Text)));
        (field.Key, field.Arguments) = (key, arguments);
        UpdateField(null, field);
    }

    public void Initialize()
    {
        foreach (var (component, field) in fields) Initialize(component, field);
    }

    public virtual void Localize(Glocale locale, bool force = false)
    {
        if (locale == Locale && !force) return;
        Locale = locale;
        foreach (var receiver in receivers) receiver.OnBeforeLocalize(locale, this);
        foreach (var field in LocalizedFields.ToArray()) localizerManager.Localize(locale, field);
        foreach (var receiver in receivers) receiver.OnAfterLocalize(locale, this);
    }

    /// <summary>
    /// Localises another object once, by default in the current locale of this one. It is not updated when the language changes.
    /// </summary>
    public void Localize(ILocalizable localizable, Glocale? locale = null)
    {
        if ((locale ?? Locale) is not { } chosen) return;
        localizerManager.Initialize(localizable);
        localizerManager.Localize(chosen, localizable);
    }

    public IEnumerator<LocalizedField> GetEnumerator() => LocalizedFields.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    protected override void OnCreated() => receivers = [.. GameObject.Components.OfType<ILocalizerCallbackReceiver>()];

    protected override void OnEnabled() => localizerManager.Register(this);

    protected override void OnDisabled() => localizerManager.Unregister(this);

    /// <summary>Updates a member at once. If the object was never active, this happens when it is activated.</summary>
    private void UpdateField(Component? component, LocalizedField field)
    {
        if (!IsActive && Locale is null) return;
        if (!field.IsInitialized) Initialize(component, field);
        if (Locale is not null) localizerManager.Localize(Locale, field);
    }

    private void Initialize(Component? component, LocalizedField field)
    {
        try
        {
            // No component given: use the first one on the object that has such a property.
            component ??= GameObject.Components.FirstOrDefault(one => one != this && one.GetType().GetProperty(field.Name) is not null)
                ?? throw new InvalidOperationException($"No component of {GameObject.Path} has a {field.Name} for the key \"{field.Key}\".");
            field.Initialize(component);
        }
        catch (InvalidOperationException exception)
        {
            Game.Log.Error(exception, $"{this} can't localise {field.Name}");
        }
    }
}
