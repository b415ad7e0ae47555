namespace Pawnhollow.Engine;

/// <summary>When the feet of a piece are in the air, so that the game may carry it to another square.</summary>
/// <param name="Start">The second in which it leaves the ground.</param>
/// <param name="End">The second in which it lands.</param>
/// <param name="Ease">The curve of the way between.</param>
public sealed record JumpTiming(float Start, float End, Ease Ease)
{
    /// <summary>What a long leap takes more for each further square, in seconds.</summary>
    private const float LongerLeap = 0.15f;

    /// <summary>The stretch of the clip to play again for each further square; without one, one long leap takes longer.</summary>
    public (float From, float To)? Repeat { get; init; }

    /// <summary>The clip in the stretches in which it is played for a way of several squares.</summary>
    internal ClipSegment[] Route(float length, int squares)
    {
        if (squares <= 1) return [new ClipSegment(0, length)];
        var air = End - Start;
        if (Repeat is not var (from, to))
            return [new ClipSegment(0, Start), new ClipSegment(Start, End, air / (air + (squares - 1) * LongerLeap)), new ClipSegment(End, length)];
        return [new ClipSegment(0, to), .. Enumerable.Repeat(new ClipSegment(from, to), squares - 2), new ClipSegment(from, length)];
    }

    /// <summary>The part of the way behind the piece, from 0 to 1.</summary>
    internal float Share(float time, int stretch, int squares)
    {
        var flown = KeyframeCurve.Way(Ease)(Math.Clamp((time - Start) / (End - Start), 0, 1), 0, 1, 1);
        return Repeat is null ? flown : (Math.Min(stretch, squares - 1) + flown) / squares;
    }
}
