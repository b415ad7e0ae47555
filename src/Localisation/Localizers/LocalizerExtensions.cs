namespace Pawnhollow.Localisation;

public static class LocalizerExtensions
{
    /// <summary>Shows the text of that key in the language of the game, whenever that changes.</summary>
    /// <param name="element">A label, a button or whatever else has a text.</param>
    /// <param name="key">Such as "Title.Play".</param>
    /// <param name="arguments">Take the places of "{0}", "{1}" and so on.</param>
    public static T Localized<T>(this T element, string key, params object[] arguments) where T : Component
    {
        (element.GameObject.Find<Localizer>() ?? element.GameObject.AddComponent(new Localizer())).Say(key, arguments);
        return element;
    }
}
