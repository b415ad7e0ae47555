namespace Pawnhollow;

/// <summary>What a game has that was started with <c>--tester</c>: the testers' drawer with its usual pages.</summary>
public static class TesterMode
{
    /// <summary>Starts the game for testers.</summary>
    public const string Argument = "--tester";

    /// <summary>Before all that lies over the game, but behind its questions.</summary>
    private const int InFront = 29;

    /// <summary>Whether this game was started by a tester. Anybody can write a link, but not the words before it.</summary>
    public static bool IsEnabled(Game game) => game.Settings.Arguments.Contains(Argument);

    public static void Install(Game game)
    {
        var services = game.Services;
        var (system, monitor) = (new DebugSystem(new DebugSystemSettings()), new MemoryMonitoringTool());
        services.Bind(system);
        services.Bind(monitor);
        services.Bind<LevelSkip>();
        services.Bind<DataPersistenceDumper>();
        game.Scenes.PersistentScene.Add(new GameObject("Testers", system, monitor)
        {
            Page("Boards", "map", 100, () => new WorldDebugMenu()),
            Page("Things", "bag", 90, () => new InventoryDebugMenu()),
            Page("Saves", "download", 80, () => new SaveDebugMenu()),
            Page("Tricks", "settings", 70, () => new GameDebugMenu()),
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
