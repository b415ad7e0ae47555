using System.Collections;

namespace Pawnhollow.Localisation;

/// <summary>
/// Keeps members of the components of its object in the language of the game: texts, pictures, sounds and fonts. A label in the
/// interface needs less: <c>new Label().Says("Title.Play")</c>.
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

    /// <summary>For the text of its object.</summary>
    public Localizer(string key, params object[] arguments) => fields.Add((null, new LocalizedField(Text, key, arguments)));

    /// <summary>Whose values the members hold.</summary>
    public Glocale? Locale { get; set; }

    public IEnumerable<LocalizedField> LocalizedFields => fields.Select(one => one.Field);

    /// <summary>For a member of whichever component of its object has one of that name.</summary>
    public void Add(string fieldName, string key, params object[] arguments) =>
        fields.Add((null, new LocalizedField(fieldName, key, arguments)));

    public void AddField(Component component, string fieldName, string key = "", params object[] arguments)
    {
        if (component.GameObject != GameObject)
        {
            Game.Log.Error($"The component {component.GetType().Name} is not contained by the same game object {GameObject.Name} "
                + "as Localizable component");
            return;
        }
        var field = new LocalizedField(fieldName, key, arguments);
        fields.Add((component, field));
        Fill(component, field);
    }

    public void RemoveField(Component component, string fieldName)
    {
        var at = fields.FindIndex(one => (one.Component ?? one.Field.Container) == component && one.Field.Name == fieldName);
        if (at >= 0) fields.RemoveAt(at);
    }

    /// <summary>Lets the text of its object say something else, at once and in every language.</summary>
    public void Say(string key, params object[] arguments)
    {
        var field = fields.Find(one => one.Field.Name == Text).Field;
        if (field is null) fields.Add((null, field = new LocalizedField(Text)));
        (field.Key, field.Arguments) = (key, arguments);
        Fill(null, field);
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

    /// <summary>Localises another object in the language of this one, once. It does not follow later changes.</summary>
    public void Localize(ILocalizable localizable)
    {
        if (Locale is null) return;
        localizerManager.Initialize(localizable);
        localizerManager.Localize(Locale, localizable);
    }

    public IEnumerator<LocalizedField> GetEnumerator() => LocalizedFields.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    protected override void OnCreated() => receivers = [.. GameObject.Components.OfType<ILocalizerCallbackReceiver>()];

    protected override void OnEnabled() => localizerManager.Register(this);

    protected override void OnDisabled() => localizerManager.Unregister(this);

    /// <summary>Gives a member its value, unless all get theirs later, when the object first wakes.</summary>
    private void Fill(Component? component, LocalizedField field)
    {
        if (!IsActive && Locale is null) return;
        if (!field.IsInitialized) Initialize(component, field);
        if (Locale is not null) localizerManager.Localize(Locale, field);
    }

    private void Initialize(Component? component, LocalizedField field)
    {
        try
        {
            // Without a component it is the first of its object that has such a member.
            component ??= GameObject.Components.FirstOrDefault(one => one != this && one.GetType().GetProperty(field.Name) is not null)
                ?? throw new InvalidOperationException($"No component of {GameObject.Path} has a {field.Name} for the key \"{field.Key}\".");
            field.Initialize(component);
        }
        catch (InvalidOperationException exception)
        {
            Game.Log.Error(exception, ToString());
        }
    }
}
