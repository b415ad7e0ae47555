namespace Pawnhollow.Scenes;

/// <summary>Initial settings of the screen reader.</summary>
public sealed record AccessibilitySettings
{
    /// <summary>Whether the device has no screen reader. Then the settings menu has no options for it.</summary>
    public bool UseStub { get; init; } = true;

    public bool IsEnabled { get; init; }

    public bool IsReaderEnabled { get; init; }

    /// <summary>Whether touches reach only elements that the reader has announced.</summary>
    public bool IsTouchBlockerEnabled { get; init; }

    /// <summary>Whether to save <see cref="IsEnabled"/> between sessions.</summary>
    public bool SaveEnabledState { get; init; }
}
