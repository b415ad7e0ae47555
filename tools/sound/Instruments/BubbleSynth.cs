namespace Pawnhollow.Sound;

/// <summary>Synthesises bubbles: short tones that rise in pitch, as a bubble does when it comes to the surface.</summary>
internal static class BubbleSynth
{
    /// <summary>Renders a single drop that glides from one pitch to another.</summary>
    public static float[] Drop(Stroke stroke)
    {
        var sound = new float[Signal.Samples(stroke.Length + 0.15)];
        double phase = 0, fade = 0.25 * stroke.Length + 0.02;
        for (var i = 0; i < sound.Length; i++)
        {
            double t = (double)i / Signal.Rate, part = Math.Min(1, t / stroke.Length);
            phase += 2 * Math.PI * Pitch.Hertz(stroke.Note.Pitch + (stroke.Note.To - stroke.Note.Pitch) * part * part) / Signal.Rate;
            var open = Signal.Swell(t / 0.004) * Math.Exp(-Math.Max(0, t - 0.4 * stroke.Length) / fade);
            sound[i] = (float)(open * (Math.Sin(phase) + 0.12 * Math.Sin(2 * phase) + 0.05 * Math.Sin(3 * phase)));
        }
        return sound;
    }

    /// <summary>Renders many bubbles of random size, either evenly spread or densest at the start.</summary>
    public static float[] Bubbles(Random random, double length, double perSecond, double low, double high, bool even)
    {
        var sound = new float[Signal.Samples(length + 0.15)];
        for (var n = 0; n < length * perSecond; n++)
        {
            double chance = random.NextDouble(), start = length * (even ? chance : chance * chance);
            double hertz = low * Math.Pow(high / low, random.NextDouble()), ring = 8 / hertz + 0.004, phase = 0;
            var loudness = (0.3 + random.NextDouble()) * Math.Sqrt(low / hertz) * (even ? 1 : 1 - 0.7 * start / length);
            int at = Signal.Samples(start), end = Math.Min(sound.Length - at, Signal.Samples(ring * 5));
            for (var i = 0; i < end; i++)
            {
                var t = (double)i / Signal.Rate;
                phase += 2 * Math.PI * hertz * (1 + 0.08 * t / ring) / Signal.Rate;
                sound[at + i] += (float)(loudness * Signal.Swell(t / 0.0015) * Math.Exp(-t / ring) * Math.Sin(phase));
            }
        }
        return sound;
    }
}
