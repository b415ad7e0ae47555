namespace Pawnhollow.Sound;

/// <summary>
/// An instrument: its stereo position from left (-1) to right (1), and the function that renders a note. A held instrument is played softer,
/// because a sustained tone seems louder than one that fades.
/// </summary>
internal sealed record Instrument(string Name, double Place, Func<Stroke, float[]> Sound, bool IsSustained = false)
{
    /// <summary>Creates an instrument without a pitch.</summary>
    public Instrument(string name, Func<Stroke, float[]> sound, double place = 0) : this(name, place, sound)
    {
    }

    /// <summary>
    /// Renders one note. All instruments and pitches are normalised to the same loudness, so that loudness values in scores are comparable.
    /// </summary>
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
        if (IsSustained) gain *= 0.62;
        for (var i = 0; i < sound.Length; i++) sound[i] *= (float)(gain * Math.Min(1, (sound.Length - i) / 900.0));
        return sound;
    }
}
