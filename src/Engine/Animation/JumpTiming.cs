namespace Pawnhollow.Engine;

/// <summary>The time during a clip when a character is in the air, so that the game can move it to another cell.</summary>
/// <param name="Start">Time of the take-off, in seconds.</param>
/// <param name="End">Time of the landing, in seconds.</param>
/// <param name="Ease">Easing of the movement in between.</param>
public sealed record JumpTiming(float Start, float End, Ease Ease)
{
    /// <summary>Additional duration of a long jump for each further cell, in seconds.</summary>
    private const float TimePerFurtherCell = 0.15f;

    /// <summary>Part of the clip to repeat for each further cell. Null makes one longer jump.</summary>
    public (float From, float To)? Repeat { get; init; }

    /// <summary>Returns the segments of the clip to play for a move over several cells.</summary>
    internal ClipSegment[] Route(float length, int cells)
    {
        if (cells <= 1) return [new ClipSegment(0, length)];
        var air = End - Start;
        if (Repeat is not var (from, to))
            return [new ClipSegment(0, Start), new ClipSegment(Start, End, air / (air + (cells - 1) * TimePerFurtherCell)), new ClipSegment(End, length)];
        return [new ClipSegment(0, to), .. Enumerable.Repeat(new ClipSegment(from, to), cells - 2), new ClipSegment(from, length)];
    }

    /// <summary>Returns the covered part of the distance, 0 to 1.</summary>
    internal float Share(float time, int segment, int cells)
    {
        var flown = KeyframeCurve.GetEasing(Ease)(Math.Clamp((time - Start) / (End - Start), 0, 1), 0, 1, 1);
        return Repeat is null ? flown : (Math.Min(segment, cells - 1) + flown) / cells;
    }
}
