namespace Pawnhollow.Framework;

/// <summary>A menu of languages: a button for each, in the element that it is given, with its flag and its own name.</summary>
/// <param name="container">Holds the buttons and nothing else.</param>
/// <param name="button">Makes a button without anything on it.</param>
public sealed class LocaleSelectionMenu(Element container, Func<Button> button) : View
{
    private readonly Handlers<string> localeSelected = new();

    /// <summary>Hears the culture name of the language that was chosen.</summary>
    public event Action<string> LocaleSelected { add => localeSelected.Add(value); remove => localeSelected.Remove(value); }

    public bool CloseOnLocaleSelection { get; init; } = true;

    private IEnumerable<Button> Buttons => container.Elements.OfType<Button>();

    /// <param name="cultureName">By which code and tests find the button.</param>
    /// <param name="label">What stands on it.</param>
    /// <param name="flag">The name of the picture on it.</param>
    public void AddLocaleSelectionButton(string cultureName, string label, string? flag)
    {
        if (ContainsLocaleSelectionButton(cultureName))
            throw new ArgumentException($"The menu already contains a button for culture {cultureName}");
        var made = button().Named(cultureName);
        (made.Text, made.Icon) = (label, flag);
        made.Clicked += () => Select(cultureName);
        container.Add(made);
    }

    public bool ContainsLocaleSelectionButton(string cultureName) => Buttons.Any(one => one.Thing.Name == cultureName);

    public void RemoveLocaleSelectionButton(string cultureName)
    {
        var found = Buttons.FirstOrDefault(one => one.Thing.Name == cultureName)
            ?? throw new ArgumentException($"The menu does not contain a button for culture {cultureName}");
        found.Thing.Destroy();
    }

    public void ClearLocaleSelectionButtons()
    {
        foreach (var one in Buttons.ToArray()) one.Thing.Destroy();
    }

    /// <summary>Shows which language is spoken now.</summary>
    internal void Mark(string cultureName)
    {
        foreach (var one in Buttons) one.StaysDown = one.Thing.Name == cultureName;
    }

    private void Select(string cultureName)
    {
        localeSelected.Raise(cultureName);
        if (CloseOnLocaleSelection) SetVisible(false);
    }
}
