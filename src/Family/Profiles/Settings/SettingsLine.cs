namespace Pawnhollow.Family;

/// <summary>
/// A line that another room adds to a page of the settings, with what it opens. Binding it in the container is all that it needs.
/// </summary>
/// <example><code>container.Bind(new SettingsLine("heart", "all-games", _ => screens.Show(new AllGames())));</code></example>
/// <param name="Icon">The sign at its beginning.</param>
/// <param name="Text">The key of its words.</param>
/// <param name="Open">What a touch opens. On the page of a child it gets that child.</param>
public sealed record SettingsLine(string Icon, string Text, Func<IProfile?, Task> Open)
{
    /// <summary>Whether it stands on the page of each child, and not on that of the account.</summary>
    public bool IsAboutChild { get; init; }

    /// <summary>Whether it leads anywhere just now.</summary>
    public Func<bool> IsOffered { get; init; } = () => true;

    /// <summary>Among the lines of the account: help has 10, privacy 20, terms 30, and what deletes it 90.</summary>
    public int Order { get; init; }
}
