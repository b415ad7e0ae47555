namespace Pawnhollow.Sound;

/// <summary>Many tiny sounds that the ear hears as one: beans, sand, leaves, paper, drops.</summary>
internal static class GrainSynth
{
    /// <summary>Tiny knocks around one pitch.</summary>
    /// <param name="random">The chance by which they fall.</param>
    /// <param name="length">Seconds until they have nearly stopped.</param>
    /// <param name="attack">Seconds until they are thickest.</param>
    /// <param name="hertz">The pitch in the middle.</param>
    /// <param name="wide">How far the noise reaches around it: 1 as far as the pitch is high.</param>
    /// <param name="dense">How many there are.</param>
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
