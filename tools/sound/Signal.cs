namespace Pawnhollow.Sound;

/// <summary>Conversions and random numbers that all sounds share.</summary>
internal static class Signal
{
    /// <summary>Samples per second.</summary>
    public const int Rate = 44100;

    public static int Samples(double seconds) => (int)(seconds * Rate);

    public static double Gain(double decibels) => Math.Pow(10, decibels / 20);

    public static double Decibels(double gain) => 20 * Math.Log10(gain + 1e-12);

    /// <summary>Returns the random seed for a name, which is the same on every machine.</summary>
    public static int Seed(string name) => name.Aggregate(17, (hash, letter) => unchecked(hash * 31 + letter)) & 0x7fffffff;

    /// <summary>Returns a random number between -1 and 1.</summary>
    public static double Noise(this Random random) => random.NextDouble() * 2 - 1;

    /// <summary>Smooth fade from 0 to 1 (half a cosine wave).</summary>
    public static double Swell(double part) => 0.5 - 0.5 * Math.Cos(Math.PI * Math.Clamp(part, 0, 1));
}
