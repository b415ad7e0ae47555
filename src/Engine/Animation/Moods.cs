namespace Pawnhollow.Engine;

/// <summary>Facial expressions of puppets. Each is a group in the drawing; only one is visible at a time.</summary>
public static class Moods
{
    public const string Calm = "calm";

    public static readonly IReadOnlyList<string> All = [Calm, "happy", "sad", "afraid", "angry", "check"];
}
