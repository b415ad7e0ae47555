namespace Pawnhollow;

/// <summary>How the testers' drawer is opened, and whether it also shows what only those who make the game need.</summary>
public sealed class DebugSystemSettings
{
    /// <summary>Whether there is an advanced mode at all.</summary>
    public bool AdvancedModeEnabled { get; init; } = true;

    public bool AdvancedModeOnStart { get; init; } = true;

    public bool DebugModeLaunchOnTapEnabled { get; init; } = true;

    /// <summary>So many taps open it.</summary>
    public int DebugModeLaunchOnTapCount { get; init; } = 3;

    /// <summary>With so many fingers at once.</summary>
    public int DebugModeLaunchOnTapTouchCount { get; init; } = 3;

    /// <summary>So many seconds may lie between two of them.</summary>
    public double DebugModeLaunchOnTapInterval { get; init; } = 0.3;

    public bool DebugModeLaunchKeyEnabled { get; init; } = true;

    /// <summary>With all of these held down.</summary>
    public IReadOnlyList<Key> DebugModeLaunchKeys { get; init; } = [Key.D, Key.LeftControl, Key.LeftShift];
}
