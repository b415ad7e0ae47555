using SkiaSharp;

namespace Pawnhollow;

/// <summary>One scene of a <see cref="Cutscene"/>. What it does not change stays as it was in the one before.</summary>
/// <param name="Seconds">How long it takes.</param>
public sealed record CutsceneShot(double Seconds)
{
    /// <summary>Where it plays, from now on.</summary>
    public string? Backdrop { get; init; }

    /// <summary>Whether a page is turned before it.</summary>
    public bool TurnsPage { get; init; }

    /// <summary>The music that begins with it, such as "castle"; empty for silence.</summary>
    public string? Music { get; init; }

    /// <summary>The colour of the light on the land; white by day.</summary>
    public SKColor? Light { get; init; }

    /// <summary>How much of its width every window shows, where that is not the <see cref="Cutscene.Middle"/> of the play.</summary>
    public float? Middle { get; init; }

    /// <summary>Where one looks, seen from the middle of the stage, and how near.</summary>
    public (float X, float Y, float Zoom)? View { get; init; }

    /// <summary>Where one looks when it begins. From there one gets to <see cref="View"/>.</summary>
    public (float X, float Y, float Zoom)? ViewFrom { get; init; }

    /// <summary>How long light and view take to change; 0 for a cut.</summary>
    public double Change { get; init; }

    /// <summary>
    /// The place on which the picture of the stage lies from now on, small and a little askew, and holds still. Empty brings the stage back.
    /// </summary>
    public string? LiesOn { get; init; }

    /// <summary>Those who are there from now on; everybody else has gone. Without it all stay.</summary>
    public IReadOnlyList<string>? Only { get; init; }

    /// <summary>The key of the text below it, where it is not shown to small children.</summary>
    public string? Words { get; init; }

    public IReadOnlyList<Cue> Cues { get; init; } = [];
}
