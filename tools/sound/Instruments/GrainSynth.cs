namespace Pawnhollow.Sound;

/// <summary>Synthesises sounds that consist of many tiny knocks, such as beans, sand, leaves, paper and drops.</summary>
internal static class GrainSynth
{
    /// <summary>Plays random knocks around one frequency.</summary>
    /// <param name="random">Random numbers for time and loudness of the knocks.</param>
    /// <param name="length">Seconds until the sound has almost faded.</param>
    /// <param name="attack">Seconds until the knocks are densest.</param>
    /// <param name="hertz">Centre frequency.</param>
    /// <param name="wide">Bandwidth relative to the centre frequency.</param>
    /// <param name="dense">Density of the knocks; 1 is about 5,000 per second.</param>
    public static float[] Grains(Random random, double length, double attack, double hertz, double wide, double dense)
    {
        var sound = new float[Signal.Samples(length + 0.08)];
        var high = new Resonator(hertz, 1, 2.2 / (hertz * wide));
        var low = new Resonator(hertz * 0.55, 0.5, 2.2 / (hertz * 0.55 * wide));
        double energy = 0, before = 0;
        for (var i = 0; i < sound.Length; i++)
        {
            var t = (double)i / Signal.Rate;
            var swell = t < attack ? 0.5 - 0.5 * Math.Cos(Math.PI * t / attack) : Math.Exp(-5 * (t - attack) / length);
            if (random.NextDouble() < dense * 0.12) energy += swell * random.NextDouble();
            energy *= 0.985;
            double now = energy * random.Noise(), edge = now - before;
            before = now;
            sound[i] = (float)(high.Next(edge) + low.Next(edge));
        }
        return sound;
    }
}
