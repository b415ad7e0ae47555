namespace Pawnhollow.Engine;

/// <summary>
/// An animation clip. Clips of puppets are read from files (see <see cref="ClipLibrary"/>), others are written in code where they are used.
/// </summary>
/// <param name="Length">Duration in seconds.</param>
/// <example><code>new Clip(0.5f) { Events = [new(0.4f, "ShowCoins")] }</code></example>
public sealed record Clip(float Length)
{
    /// <summary>Start time of the loop, in seconds. Null keeps the last pose at the end.</summary>
    public float? Loop { get; init; }

    /// <summary>Method calls and sounds at certain times.</summary>
    public IReadOnlyList<ClipEvent> Events { get; init; } = [];

    /// <summary>Keyframes for the vertical position of the animator's object, relative to its parent.</summary>
    public IReadOnlyList<Keyframe> Y { get; init; } = [];

    /// <summary>The part of the clip during which the game moves the character to another cell.</summary>
    public JumpTiming? JumpTiming { get; init; }

    /// <summary>Tracks for the parts of a puppet.</summary>
    internal PartTrack[] Parts { get; init; } = [];

    /// <summary>Changes of the facial expression, with their times.</summary>
    internal (float From, string Mood)[] Moods { get; init; } = [];

    /// <summary>Whether the clip animates no puppet part, has no expressions and no events.</summary>
    internal bool IsEmpty => Parts.Length == 0 && Moods.Length == 0 && Events.Count == 0;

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
