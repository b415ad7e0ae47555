namespace Pawnhollow;

/// <summary>Adds the debug menu with its standard pages to a game that was started with <c>--tester</c>.</summary>
public static class TesterMode
{
    /// <summary>Command line argument that enables the debug menu.</summary>
    public const string Argument = "--tester";

    /// <summary>Canvas order of the menu button: in front of everything except dialogs.</summary>
    private const int InFront = 29;

    /// <summary>Whether the game was started with <see cref="Argument"/>. A link can start the game too, but can't add arguments.</summary>
    public static bool IsEnabled(Game game) => game.Settings.Arguments.Contains(Argument);

    public static void Install(Game game)
    {
        var services = game.Services;
        var (system, monitor) = (new DebugSystem(services.Find<DebugSystemSettings>() ?? new()), new MemoryMonitoringTool());
        services.Bind(system);
        services.Bind(monitor);
        services.Bind<LevelSkip>();
        services.Bind<DataPersistenceDumper>();
        game.Scenes.PersistentScene.Add(new GameObject("Testers", system, monitor)
        {
            Page("Boards", "map", 100, () => new WorldDebugMenu()),
            Page("Items", "bag", 90, () => new InventoryDebugMenu()),
            Page("Saves", "download", 80, () => new SaveDebugMenu()),
            Page("Options", "settings", 70, () => new GameDebugMenu()),
            Page("Children", "friend", 65, () => new ProfileTester()),
            Page("Parents", "mail", 62, () => new AccountTester(), isAdvanced: true),
            Page("Log", "info", 60, () => new LogDebugMenu()),
            Page("Device", "computer", 50, () => new OptionManager()),
            Page("Scenes", "eye", 10, () => new DemoDebugMenu(), isAdvanced: true),
        });
        game.Scenes.PersistentScene.Add(new Canvas("Testers' knob", InFront)
        {
            new Button("round-button", icon: "right", clicked: system.OpenDebugMode, name: "testers").With(new DebugModeLauncher())
                .Sized(52, 53).At(Anchor.Left, -14),
        }.GameObject);
    }

    private static GameObject Page(string title, string icon, int priority, Func<DebuggerMenu> page, bool isAdvanced = false) =>
        new(title, new Debugger(title, icon, page) { DisplayPriority = priority, AdvancedMode = isAdvanced });
}
