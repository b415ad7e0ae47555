namespace Pawnhollow.Localisation;

public static class LocalizerExtensions
{
    /// <summary>Shows the text of a key in the current language, and updates it when the language changes.</summary>
    /// <param name="element">A component with a <c>Text</c> property, such as a label or a button.</param>
    /// <param name="key">Text key, such as "Title.Play".</param>
    /// <param name="arguments">Values for the placeholders "{0}", "{1}" and so on.</param>
    public static T Localized<T>(this T element, string key, params object[] arguments) where T : Component
    {
        (element.GameObject.Find<Localizer>() ?? element.GameObject.AddComponent(new Localizer())).SetText(key, arguments);
        return element;
    }
}
