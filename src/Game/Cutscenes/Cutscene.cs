namespace Pawnhollow;

/// <summary>
/// A little film without words, played by our own puppets: scenes one after the other on one stage. It is data, to be read like a table: when,
/// who, where, what.
/// </summary>
/// <example><code>
/// new Cutscene
/// {
///     Cast = { ["king"] = () => Puppets.Make("pieces/king") },
///     Scenes =
///     [
///         new(3) { Music = "castle", Cues = [new(0, "king") { Stands = (-100, 150), Plays = "happy" }, new(1) { Sound = "sigh" }] },
///     ],
/// }
/// </code></example>
public sealed record Cutscene
{
    /// <summary>The backdrops before which it plays, 1280 wide and 720 high round their middle, and more to all sides.</summary>
    public Dictionary<string, Func<Element>> Backdrops { get; init; } = [];

    /// <summary>How everybody is made, when he comes for the first time.</summary>
    public Dictionary<string, Func<GameObject>> Cast { get; init; } = [];

    /// <summary>What those do who answer a touch, wherever they are: the cue of each, without a name.</summary>
    public Dictionary<string, Cue> Answers { get; init; } = [];

    /// <summary>How much of its width is seen in every window: what matters happens there.</summary>
    public float Middle { get; init; } = 900;

    /// <summary>The last one stays until the child goes on.</summary>
    public required IReadOnlyList<CutsceneShot> Scenes { get; init; }

    /// <summary>In seconds.</summary>
    public double Length => Scenes.Sum(shot => shot.Seconds);
}
