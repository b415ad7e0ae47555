namespace Pawnhollow.Engine;

/// <summary>
/// A movement: what parts of a puppet, objects and numbers do over some seconds. Those of the puppets lie in files (see
/// <see cref="ClipLibrary"/>), others are written where they are used.
/// </summary>
/// <example><code>
/// new Clip("Open", 0.5f)
/// {
///     Tracks = [Track.Turn("Lid", (0.1f, -5), (0.5f, 110, Ease.BackOut)), Track.Active("Glow", (0.3f, true))],
///     Moments = [new(0.4f, "ShowCoins")],
/// }
/// </code></example>
public sealed record Clip(string Name, float Length)
{
    /// <summary>The time at which it goes on after its end. Without one it rests in its last pose.</summary>
    public float? Loop { get; init; }

    /// <summary>Methods to call on the way.</summary>
    public IReadOnlyList<ClipEvent> Events { get; init; } = [];

    /// <summary>What it does with objects and their components.</summary>
    public IReadOnlyList<Track> Tracks { get; init; } = [];

    /// <summary>How the game carries a piece to another square meanwhile.</summary>
    public JumpTiming? JumpTiming { get; init; }

    /// <summary>What it does with the parts of a puppet.</summary>
    internal PartTrack[] Parts { get; init; } = [];

    /// <summary>Which face is on from when.</summary>
    internal (float From, string Mood)[] Moods { get; init; } = [];

    /// <summary>Whether there is anything to see.</summary>
    internal bool IsEmpty => Parts.Length == 0 && Tracks.Count == 0 && Moods.Length == 0 && Events.Count == 0;

    internal string? MoodAt(float time)
    {
        string? mood = null;
        foreach (var (from, next) in Moods)
        {
            if (from <= time) mood = next;
        }
        return mood;
    }
}
