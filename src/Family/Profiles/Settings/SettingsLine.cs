namespace Pawnhollow.Family;

/// <summary>A line that another module adds to a settings page. Binding it in the container is enough.</summary>
/// <example><code>container.Bind(new SettingsLine("heart", "all-games", _ => screens.Show(new AllGames())));</code></example>
/// <param name="Icon">Name of the icon in front of the text.</param>
/// <param name="Text">Key of the text.</param>
/// <param name="Open">Called on a tap. Gets the profile on whose page the line is, or null on the account page.</param>
public sealed record SettingsLine(string Icon, string Text, Func<IProfile?, Task> Open)
{
    /// <summary>Whether the line is on the page of each profile, and not on the account page.</summary>
    public bool IsAboutChild { get; init; }

    /// <summary>Returns whether the line is shown.</summary>
    public Func<bool> IsOffered { get; init; } = () => true;

    /// <summary>
    /// Position of the line: lower values come first. On the account page, help has 10, privacy 20, terms 30, and deleting the account 90.
    /// </summary>
    public int Order { get; init; }
}
