namespace Pawnhollow;

/// <summary>
/// The debug menu for testers, with a page for each <see cref="Debugger"/>. Only in games that were started with <c>--tester</c>. Opens by
/// its button, by three taps with three fingers, or by Ctrl+Shift+D.
/// </summary>
public sealed class DebugSystem(DebugSystemSettings settings) : Component
{
    private readonly List<Debugger> debuggers = [];

    [Inject] private readonly Screens screens = null!;

    private Touch[] fingers = [];
    private int tapCount;
    private double tapTime;

    public DebugSystemSettings Settings => settings;

    /// <summary>Whether pages for developers are shown too.</summary>
    public bool AdvancedDebug
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            AdvancedDebugChanged.Raise(value);
        }
    } = settings is { AdvancedModeEnabled: true, AdvancedModeOnStart: true };

    public event Action<bool>? AdvancedDebugChanged;

    /// <summary>Title of the page that was open last. The menu opens with it.</summary>
    public string LastPage { get; set; } = "";

    public bool IsOpen => screens.Open.Any(sheet => sheet is DebugModeMenu);

    /// <summary>The pages to show, highest priority first.</summary>
    public IReadOnlyList<Debugger> Debuggers =>
        [.. debuggers.Where(debugger => AdvancedDebug || !debugger.AdvancedMode).OrderByDescending(debugger => debugger.DisplayPriority)];

    public void Add(Debugger debugger) => debuggers.Add(debugger);

    public void Remove(Debugger debugger) => debuggers.Remove(debugger);

    public void OpenDebugMode()
    {
        // Input is disabled during a scene transition. The old scene would take the menu with it.
        if (!IsOpen && Game.Input.Enabled) _ = screens.Show(new DebugModeMenu());
    }

    public void CloseDebugMode() => screens.Open.OfType<DebugModeMenu>().FirstOrDefault()?.Close();

    protected override void OnStarted() => Enabled = settings.EnabledOnStart;

    protected override void OnDisabled() => CloseDebugMode();

    protected override void Update()
    {
        if (settings.DebugModeLaunchKeyEnabled && settings.DebugModeLaunchKeys.All(Game.Input.IsHeld)) OpenDebugMode();
        var before = fingers;
        fingers = [.. Game.Input.Touches];
        if (settings.DebugModeLaunchOnTapEnabled && before.Length == settings.DebugModeLaunchOnTapTouchCount && !fingers.Contains(before[0])) CountTap();
    }

    private void CountTap()
    {
        var now = Game.Clock.RealTime;
        if (tapCount > 0 && now >= tapTime + settings.DebugModeLaunchOnTapInterval)
        {
            // A late tap resets the count, and is not counted itself.
            tapCount = 0;
            return;
        }
        tapTime = now;
        if (++tapCount < settings.DebugModeLaunchOnTapCount) return;
        tapCount = 0;
        OpenDebugMode();
    }
}
