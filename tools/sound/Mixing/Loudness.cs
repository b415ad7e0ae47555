namespace Pawnhollow.Sound;

/// <summary>Measures the perceived loudness in LUFS (ITU-R BS.1770).</summary>
internal static class Loudness
{
    private const int Step = Signal.Rate / 10;

    /// <summary>Returns the loudness of the whole sound without its pauses (gated).</summary>
    public static double Whole(Stereo sound)
    {
        var heard = Moments(Power(sound), 4).Where(moment => Decibels(moment) > -70).ToList();
        var gate = Decibels(heard.Average()) - 10;
        return Decibels(heard.Where(moment => Decibels(moment) > gate).Average());
    }

    /// <summary>Returns the loudness of the loudest moment, which lasts <paramref name="seconds"/>.</summary>
    public static double Loudest(Stereo sound, double seconds = 0.4) =>
        Decibels(Moments(Power(sound), (int)Math.Round(seconds * 10)).Max());

    private static List<double> Moments(double[] power, int tenths) =>
        [.. Enumerable.Range(0, power.Length - 4).Select(i => power.Skip(i).Take(tenths).Sum() / tenths)];

    /// <summary>Returns the K-weighted power of each tenth of a second, with silence on both sides.</summary>
    private static double[] Power(Stereo sound)
    {
        var power = new double[sound.Length / Step + 8];
        foreach (var side in sound.Sides)
        {
            double x1 = 0, x2 = 0, y1 = 0, y2 = 0, z1 = 0, z2 = 0;
            for (var i = 0; i < side.Length; i++)
            {
                double x = side[i];
                var y = 1.5308412300 * x - 2.6509799951 * x1 + 1.1690790799 * x2 + 1.6636551132 * y1 - 0.7125954281 * y2;
                var z = y - 2 * y1 + y2 + 1.9891696736 * z1 - 0.9891990357 * z2;
                (x2, x1, y2, y1, z2, z1) = (x1, x, y1, y, z1, z);
                power[i / Step + 3] += z * z / Step;
            }
        }
        return power;
    }

    private static double Decibels(double power) => -0.691 + 10 * Math.Log10(power + 1e-12);
}
