namespace Pawnhollow;

/// <summary>
/// The debug menu for testers, with a page for each <see cref="Debugger"/>. Only in games that were started with <c>--tester</c>. Opens by
/// its button, by three taps with three fingers, or by Ctrl+Shift+D.
/// </summary>
public sealed class DebugSystem : Component
{
    /// <summary>Number of taps that open the menu.</summary>
    private const int TapCount = 3;

    /// <summary>Number of fingers for each tap.</summary>
    private const int FingerCount = 3;

    /// <summary>Maximum time between two taps, in seconds.</summary>
    private const double TapInterval = 0.3;

    private static readonly Key[] OpeningKeys = [Key.D, Key.LeftControl, Key.LeftShift];

    private readonly List<Debugger> debuggers = [];

    [Inject] private readonly Screens screens = null!;

    private Touch[] fingers = [];
    private int tapCount;
    private double tapTime;

    /// <summary>Whether pages for developers are shown too.</summary>
    public bool AdvancedDebug { get; set; } = true;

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

    protected override void Update()
    {
        if (OpeningKeys.All(Game.Input.IsHeld)) OpenDebugMode();
        var before = fingers;
        fingers = [.. Game.Input.Touches];
        if (before.Length == FingerCount && !fingers.Contains(before[0])) CountTap();
    }

    private void CountTap()
    {
        var now = Game.Clock.RealTime;
        if (tapCount > 0 && now >= tapTime + TapInterval)
        {
            // A late tap resets the count, and is not counted itself.
            tapCount = 0;
            return;
        }
        tapTime = now;
        if (++tapCount < TapCount) return;
        tapCount = 0;
        OpenDebugMode();
    }
}
