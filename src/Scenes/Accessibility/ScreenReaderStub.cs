namespace Pawnhollow.Scenes;

/// <summary>Silent replacement for devices without a screen reader. Stores the settings, but speaks nothing.</summary>
public sealed class ScreenReaderStub(Preferences preferences) : IScreenReader
{
    private const string EnabledKey = "accessibility.enabled";
    private const string On = "on";
    private const string Off = "off";

    private bool savesState;

    public bool IsEnabled
    {
        get;
        set
        {
            field = value;
            if (savesState) preferences.Set(EnabledKey, value ? On : Off);
        }
    }

    public bool IsActive => false;

    public bool IsReaderEnabled { get; set; }

    public int SpeechRate { get; set; } = 50;

    public void Start(AccessibilitySettings settings)
    {
        IsReaderEnabled = settings.IsReaderEnabled;
        IsEnabled = settings.SaveEnabledState ? preferences.Get(EnabledKey, settings.IsEnabled ? On : Off) == On : settings.IsEnabled;
        savesState = settings.SaveEnabledState;
    }

    public void SetGroupOpen(GameObject group, bool isOpen)
    {
    }
}
