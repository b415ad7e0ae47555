namespace Pawnhollow.Scenes;

/// <summary>Reads the screen aloud for visually impaired users.</summary>
public interface IScreenReader
{
    /// <summary>Whether the user has turned on keyboard control. The voice has its own switch, <see cref="IsReaderEnabled"/>.</summary>
    bool IsEnabled { get; set; }

    /// <summary>Whether the screen reader is running.</summary>
    bool IsActive { get; }

    bool IsReaderEnabled { get; set; }

    /// <summary>Speech rate; 50 is normal.</summary>
    int SpeechRate { get; set; }

    void Start(AccessibilitySettings settings);

    /// <summary>Sets whether the user can navigate the elements below an object, such as a menu. Closing takes effect at once.</summary>
    void SetGroupOpen(GameObject group, bool isOpen);
}
