namespace Pawnhollow;

/// <summary>What a character does at a moment of a <see cref="CutsceneShot"/>.</summary>
/// <param name="At">After so many seconds of the scene.</param>
/// <param name="Who">His name in the cast; empty for a mere sound.</param>
public sealed record Cue(double At, string Who = "")
{
    /// <summary>Where he is at once: from the middle of the stage, and his feet above its lower edge.</summary>
    public (float X, float Y)? Position { get; init; }

    /// <summary>Where he gets in <see cref="Duration"/> seconds.</summary>
    public (float X, float Y)? MoveTo { get; init; }

    public double Duration { get; init; } = 0.5;

    public Ease Ease { get; init; } = Ease.QuadInOut;

    /// <summary>How high he flies on his way.</summary>
    public float Height { get; init; }

    /// <summary>He is carried round the middle of the stage on his way, from one distance to another, faster and faster.</summary>
    public (float From, float To)? Spiral { get; init; }

    /// <summary>How large he is beside his drawing. On his way he grows to that.</summary>
    public float? Size { get; init; }

    /// <summary>In degrees, on his way.</summary>
    public float? Rotation { get; init; }

    /// <summary>A clip.</summary>
    public string? Clip { get; init; }

    /// <summary>A clip on top of what he does already.</summary>
    public string? AdditiveClip { get; init; }

    /// <summary>Parts of him that are seen from now on, or no longer.</summary>
    public string? ShowParts { get; init; }

    public string? HideParts { get; init; }

    public bool? LooksLeft { get; init; }

    /// <summary>How much of him is seen from now on, from 0 to 1, changed on his way.</summary>
    public float? Opacity { get; init; }

    /// <summary>An effect that one hears.</summary>
    public string? Sound { get; init; }

    public float Volume { get; init; } = 1;

    /// <summary>Something that bursts out where he is.</summary>
    public Func<Particles>? Particles { get; init; }
}
