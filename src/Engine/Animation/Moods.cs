namespace Pawnhollow.Engine;

/// <summary>The faces that a puppet can have. Each is a group of its drawing, and one of them is seen.</summary>
public static class Moods
{
    public const string Calm = "calm";

    public static readonly IReadOnlyList<string> All = [Calm, "happy", "sad", "afraid", "angry", "check"];
}
