namespace Pawnhollow;

/// <summary>
/// Adds a page to the testers' drawer as long as it is awake, such as while a match is played. In a game for children it does nothing.
/// </summary>
/// <example><code>scene.Add(new GameObject("Debugger", new Debugger("Match", "match", () => new MultiplayerDebugMenu())));</code></example>
/// <param name="title">What stands on its tab.</param>
/// <param name="icon">The sign beside it.</param>
/// <param name="debugMenuTemplate">Makes the page each time a tester opens it, in the scene in which the child is.</param>
public sealed class Debugger(string title, string icon, Func<DebuggerMenu> debugMenuTemplate) : Component
{
    [Inject(Optional = true)] private readonly DebugSystem? debugSystem = null;

    public string Title => title;

    public string Icon => icon;

    public Func<DebuggerMenu> DebugMenuTemplate => debugMenuTemplate;

    /// <summary>Of two pages, that with the higher one comes first.</summary>
    public int DisplayPriority { get; init; }

    /// <summary>Whether it is shown only in the advanced mode.</summary>
    public bool AdvancedMode { get; init; }

    protected override void OnEnabled() => debugSystem?.Add(this);

    protected override void OnDisabled() => debugSystem?.Remove(this);
}
