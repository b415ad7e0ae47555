namespace Pawnhollow;

/// <summary>An action at a certain time of a <see cref="CutsceneShot"/>.</summary>
/// <param name="At">Time in seconds from the start of the shot.</param>
/// <param name="Who">Name of the character in <see cref="Cutscene.Cast"/>; empty for a sound only.</param>
public sealed record Cue(double At, string Who = "")
{
    /// <summary>Position to jump to: horizontally from the centre of the stage, vertically from its lower edge to the feet.</summary>
    public (float X, float Y)? Position { get; init; }

    /// <summary>Position to reach within <see cref="Duration"/> seconds.</summary>
    public (float X, float Y)? MoveTo { get; init; }

    public double Duration { get; init; } = 0.5;

    public Ease Ease { get; init; } = Ease.QuadInOut;

    /// <summary>Height of the arc of the movement.</summary>
    public float Height { get; init; }

    /// <summary>Moves the character around the centre of the stage with increasing speed, from the first to the second distance.</summary>
    public (float From, float To)? Spiral { get; init; }

    /// <summary>Scale relative to the drawing. Animated if there is a movement or rotation.</summary>
    public float? Size { get; init; }

    /// <summary>Rotation in degrees to reach within <see cref="Duration"/>.</summary>
    public float? Rotation { get; init; }

    /// <summary>Name of the clip to play.</summary>
    public string? Clip { get; init; }

    /// <summary>Name of a clip to play on top of the current one.</summary>
    public string? AdditiveClip { get; init; }

    /// <summary>Parts of the puppet to show or hide from now on.</summary>
    public string? ShowParts { get; init; }

    public string? HideParts { get; init; }

    public bool? LooksLeft { get; init; }

    /// <summary>Opacity from 0 to 1 to reach within <see cref="Duration"/>.</summary>
    public float? Opacity { get; init; }

    /// <summary>Name of the sound effect.</summary>
    public string? Sound { get; init; }

    /// <summary>Volume of <see cref="Sound"/> and of the sounds of the clips, 0 to 1.</summary>
    public float Volume { get; init; } = 1;

    /// <summary>Creates particles at the head of the character.</summary>
    public Func<Particles>? Particles { get; init; }
}
