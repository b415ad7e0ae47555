namespace Pawnhollow;

/// <summary>
/// The drawer of those who test the game. It is there only in a game that was started with <c>--tester</c>, and opens by its knob, by
/// three taps of three fingers, or by Ctrl, Shift and D. Each <see cref="Debugger"/> has a page in it.
/// </summary>
public sealed class DebugSystem(DebugSystemSettings settings) : Component
{
    private readonly List<Debugger> debuggers = [];

    [Inject] private readonly Screens screens = null!;

    private Touch[] fingers = [];
    private int tapCount;
    private double tapTime;

    public DebugSystemSettings Settings => settings;

    /// <summary>Whether pages are shown that only those who make the game need.</summary>
    public bool AdvancedDebug { get; set; } = settings is { AdvancedModeEnabled: true, AdvancedModeOnStart: true };

    /// <summary>The title of the page that was open last, with which it opens the next time.</summary>
    public string LastPage { get; set; } = "";

    public bool IsOpen => screens.Open.Any(sheet => sheet is DebugModeMenu);

    /// <summary>Those whose pages are shown now, the most important first.</summary>
    public IReadOnlyList<Debugger> Debuggers =>
        [.. debuggers.Where(debugger => AdvancedDebug || !debugger.AdvancedMode).OrderByDescending(debugger => debugger.DisplayPriority)];

    public void Add(Debugger debugger) => debuggers.Add(debugger);

    public void Remove(Debugger debugger) => debuggers.Remove(debugger);

    public void OpenDebugMode()
    {
        // Behind a cover the scene in which it would hang is about to go.
        if (!IsOpen && Game.Input.Enabled) _ = screens.Show(new DebugModeMenu());
    }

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
            // One that comes too late counts for nothing.
            tapCount = 0;
            return;
        }
        tapTime = now;
        if (++tapCount < settings.DebugModeLaunchOnTapCount) return;
        tapCount = 0;
        OpenDebugMode();
    }
}
