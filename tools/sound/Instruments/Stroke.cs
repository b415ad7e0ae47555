namespace Pawnhollow.Sound;

/// <summary>A note as an instrument meets it: its pitch in hertz, and what pitch and loudness do to the touch.</summary>
internal readonly struct Stroke
{
    public Stroke(Note note, Random random)
    {
        Record = note;
        Random = random;
        var loudness = Math.Clamp(note.Loudness, 0.2, 1.5);
        Hertz = Pitch.Hertz(note.Pitch);
        Ring = Math.Sqrt(262 / Hertz);
        Soft = Ring * Math.Pow(loudness, -0.5);
        Hard = Math.Pow(loudness, 0.8);
    }

    public Note Record { get; }

    public Random Random { get; }

    public double Length => Record.Length;

    public double Hertz { get; }

    /// <summary>Low notes ring longer: 1 at middle C.</summary>
    public double Ring { get; }

    /// <summary>How long the touch lasts: low and quiet notes are struck more softly.</summary>
    public double Soft { get; }

    /// <summary>How much noise of finger or stick there is: less in quiet notes.</summary>
    public double Hard { get; }

    /// <summary>A pitch that is never quite the same twice, for stones, sand and leaves.</summary>
    public double Vary(double hertz) => hertz * (1 + 0.12 * Random.Noise());
}
