namespace Pawnhollow.Sound;

/// <summary>
/// An instrument: the lowest and highest note it may play (both 60 if it has no pitch), its place between left (-1) and right (1),
/// and how it sounds. A held instrument is played softer, since a tone that is held seems louder than one that fades.
/// </summary>
internal sealed record Instrument(string Name, int Low, int High, double Place, Func<Stroke, float[]> Sound, bool Held = false)
{
    /// <summary>Something that has no pitch.</summary>
    public Instrument(string name, Func<Stroke, float[]> sound, double place = 0) : this(name, Pitch.None, Pitch.None, place, sound)
    {
    }

    public bool HasPitch => High > Low;

    /// <summary>One note. All instruments and pitches come out equally loud, so that the numbers in a score mean what they say.</summary>
    public float[] Play(Note note, Random random)
    {
        var sound = Sound(new Stroke(note, random));
        double loudest = 0, sum = 0;
        var window = Signal.Rate / 12;
        for (var i = 0; i < sound.Length; i++)
        {
            sum += sound[i] * sound[i] - (i >= window ? sound[i - window] * sound[i - window] : 0);
            if (sum > loudest) loudest = sum;
        }
        var gain = 0.1 * note.Loudness / Math.Sqrt(loudest / window + 1e-12);
        if (Held) gain *= 0.62;
        for (var i = 0; i < sound.Length; i++) sound[i] *= (float)(gain * Math.Min(1, (sound.Length - i) / 900.0));
        return sound;
    }
}
