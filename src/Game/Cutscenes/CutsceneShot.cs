using SkiaSharp;

namespace Pawnhollow;

/// <summary>One shot of a <see cref="Cutscene"/>. Values that are null keep the state of the previous shot.</summary>
/// <param name="Seconds">Duration in seconds.</param>
public sealed record CutsceneShot(double Seconds)
{
    /// <summary>Name of the backdrop.</summary>
    public string? Backdrop { get; init; }

    /// <summary>Whether the shot begins with a page-turn transition.</summary>
    public bool TurnsPage { get; init; }

    /// <summary>Name of the music to start, such as "castle"; empty to stop the music.</summary>
    public string? Music { get; init; }

    /// <summary>Colour of the light on the backdrop; white for daylight.</summary>
    public SKColor? Light { get; init; }

    /// <summary>Overrides <see cref="Cutscene.SafeWidth"/> for this shot.</summary>
    public float? SafeWidth { get; init; }

    /// <summary>Camera position relative to the centre of the stage, and its zoom.</summary>
    public (float X, float Y, float Zoom)? View { get; init; }

    /// <summary>Camera position and zoom at the start, from which it moves to <see cref="View"/>.</summary>
    public (float X, float Y, float Zoom)? ViewFrom { get; init; }

    /// <summary>Duration of changes of light and camera in seconds; 0 for a cut.</summary>
    public double Change { get; init; }

    /// <summary>Name of the backdrop on which the stage is shown as a small, tilted, frozen picture. Empty returns to the stage.</summary>
    public string? PhotoBackdrop { get; init; }

    /// <summary>The characters that stay; all others are hidden. Null keeps all.</summary>
    public IReadOnlyList<string>? VisibleActors { get; init; }

    /// <summary>Key of the subtitle, for cutscenes that adults watch.</summary>
    public string? Subtitle { get; init; }

    public IReadOnlyList<Cue> Cues { get; init; } = [];
}
