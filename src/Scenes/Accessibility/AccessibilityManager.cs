namespace Pawnhollow.Scenes;

/// <summary>Screen reader options for the settings menu.</summary>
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
}
