namespace Pawnhollow;

/// <summary>
/// Adds a page to the debug menu while it is enabled, for example during a match. Does nothing in games without a debug menu.
/// </summary>
/// <example><code>scene.Add(new GameObject("Log page", new Debugger("Log", "info", () => new LogDebugMenu())));</code></example>
/// <param name="title">Text on the tab.</param>
/// <param name="icon">Name of the icon on the tab.</param>
/// <param name="debugMenuTemplate">Creates the page each time it is opened, with the services of the active scene.</param>
public sealed class Debugger(string title, string icon, Func<DebuggerMenu> debugMenuTemplate) : Component
{
    [Inject(Optional = true)] private readonly DebugSystem? debugSystem = null;

    public string Title => title;

    public string Icon => icon;

    public Func<DebuggerMenu> DebugMenuTemplate => debugMenuTemplate;

    /// <summary>Pages with a higher priority come first.</summary>
    public int DisplayPriority { get; init; }

    /// <summary>Whether the page is only for developers.</summary>
    public bool AdvancedMode { get; init; }

    protected override void OnEnabled() => debugSystem?.Add(this);

    protected override void OnDisabled() => debugSystem?.Remove(this);
}
