namespace Pawnhollow.Sound;

/// <summary>A note with the values that instruments derive from its pitch and loudness.</summary>
internal readonly struct Stroke
{
    public Stroke(Note note, Random random)
    {
        Note = note;
        Random = random;
        var loudness = Math.Clamp(note.Loudness, 0.2, 1.5);
        Hertz = Pitch.Hertz(note.Pitch);
        Ring = Math.Sqrt(262 / Hertz);
        Soft = Ring * Math.Pow(loudness, -0.5);
        Hard = Math.Pow(loudness, 0.8);
    }

    public Note Note { get; }

    public Random Random { get; }

    public double Length => Note.Length;

    public double Hertz { get; }

    /// <summary>Relative decay time: 1 at middle C, longer for low notes.</summary>
    public double Ring { get; }

    /// <summary>Relative contact time of finger or stick: longer for low and quiet notes.</summary>
    public double Soft { get; }

    /// <summary>Relative noise of finger or stick: less for quiet notes.</summary>
    public double Hard { get; }

    /// <summary>Varies a frequency at random by up to 12 %, so that stones, sand and leaves never sound quite the same twice.</summary>
    public double Vary(double hertz) => hertz * (1 + 0.12 * Random.Noise());
}
