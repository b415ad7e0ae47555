namespace Pawnhollow.Scenes;

/// <summary>Screen reader options for the settings menu, and the groups of elements that the reader can navigate.</summary>
public sealed class AccessibilityManager
{
    private readonly IScreenReader reader;

    public AccessibilityManager(IScreenReader reader, AccessibilitySettings settings)
    {
        this.reader = reader;
        Settings = settings;
        reader.Start(settings);
    }

    public AccessibilitySettings Settings { get; }

    public bool UseStub => Settings.UseStub;

    /// <inheritdoc cref="IScreenReader.IsEnabled"/>
    public bool IsEnabled { get => reader.IsEnabled; set => reader.IsEnabled = value; }

    /// <summary>Whether the screen reader is running.</summary>
    public bool IsActive => reader.IsActive;

    public bool IsReaderEnabled { get => reader.IsReaderEnabled; set => reader.IsReaderEnabled = value; }

    public int SpeechRate { get => reader.SpeechRate; set => reader.SpeechRate = value; }

    /// <inheritdoc cref="IScreenReader.SetGroupOpen"/>
    public void SetGroupOpen(GameObject group, bool isOpen)
    {
        if (!UseStub) reader.SetGroupOpen(group, isOpen);
    }
}
