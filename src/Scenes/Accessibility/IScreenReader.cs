namespace Pawnhollow.Scenes;

/// <summary>Reads the screen aloud for those who can't see it.</summary>
public interface IScreenReader
{
    /// <summary>Whether it is wanted.</summary>
    bool IsEnabled { get; set; }

    /// <summary>Whether it works just now.</summary>
    bool IsActive { get; }

    bool IsReaderEnabled { get; set; }

    /// <summary>How fast it speaks; 50 is usual.</summary>
    int SpeechRate { get; set; }

    void Start(AccessibilitySettings settings);
}
