namespace Pawnhollow;

/// <summary>How the debug menu is opened, and whether it can show pages for developers.</summary>
public sealed class DebugSystemSettings
{
    /// <summary>Whether the menu can be opened from the start. If not, enable the <see cref="DebugSystem"/> first.</summary>
    public bool EnabledOnStart { get; init; } = true;

    /// <summary>Whether the pages for developers are available.</summary>
    public bool AdvancedModeEnabled { get; init; } = true;

    public bool AdvancedModeOnStart { get; init; } = true;

    public bool DebugModeLaunchOnTapEnabled { get; init; } = true;

    /// <summary>Number of taps that open the menu.</summary>
    public int DebugModeLaunchOnTapCount { get; init; } = 3;

    /// <summary>Number of fingers for each tap.</summary>
    public int DebugModeLaunchOnTapTouchCount { get; init; } = 3;

    /// <summary>Maximum time between two taps, in seconds.</summary>
    public double DebugModeLaunchOnTapInterval { get; init; } = 0.3;

    public bool DebugModeLaunchKeyEnabled { get; init; } = true;

    /// <summary>The keys that open the menu when all are held down.</summary>
    public IReadOnlyList<Key> DebugModeLaunchKeys { get; init; } = [Key.D, Key.LeftControl, Key.LeftShift];
}
