namespace Pawnhollow;

/// <summary>A cutscene played by puppets on one stage, defined as data: a list of shots with timed cues.</summary>
/// <example><code>
/// new Cutscene
/// {
///     Cast = { ["king"] = () => CutsceneActors.Make("pieces/king") },
///     Shots =
///     [
///         new(3) { Music = "castle", Cues = [new(0, "king") { Position = (-100, 150), Clip = "happy" }, new(1) { Sound = "sigh" }] },
///     ],
/// }
/// </code></example>
public sealed record Cutscene
{
    /// <summary>The backdrops by name. Each is 1280 × 720 around its centre and extends beyond that on all sides.</summary>
    public Dictionary<string, Func<Element>> Backdrops { get; init; } = [];

    /// <summary>Creates each character by name, when it first appears.</summary>
    public Dictionary<string, Func<GameObject>> Cast { get; init; } = [];

    /// <summary>How characters react to a touch, by name. Only the sound and the movement of the cue are used.</summary>
    public Dictionary<string, Cue> Reactions { get; init; } = [];

    /// <summary>Width of the stage that every window shows. Important action must be inside it.</summary>
    public float SafeWidth { get; init; } = 900;

    /// <summary>The shots in order. The last one stays on the screen at the end.</summary>
    public required IReadOnlyList<CutsceneShot> Shots { get; init; }

    /// <summary>Total duration in seconds.</summary>
    public double Length => Shots.Sum(shot => shot.Seconds);
}
