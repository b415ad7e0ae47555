namespace Pawnhollow.Scenes;

/// <summary>How the screen reader starts.</summary>
public sealed record AccessibilitySettings
{
    /// <summary>There is no reader on this device: everything can be set, and nothing is said.</summary>
    public bool UseStub { get; init; } = true;

    public bool IsEnabled { get; init; }

    public bool IsReaderEnabled { get; init; }

    /// <summary>Touches reach only what the reader has named.</summary>
    public bool IsTouchBlockerEnabled { get; init; }

    /// <summary>Remembers from one start to the next whether it was on.</summary>
    public bool SaveEnabledState { get; init; }
}
