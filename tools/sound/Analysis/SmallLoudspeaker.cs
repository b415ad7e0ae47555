namespace Pawnhollow.Sound;

/// <summary>Simulates the loudspeaker of a tablet or a cheap laptop, which plays only the overtones of deep sounds.</summary>
internal static class SmallLoudspeaker
{
    /// <summary>Cut-off frequency, in hertz.</summary>
    private const double CutoffFrequency = 250;

    /// <summary>Returns how much quieter the loudest moment of a sound becomes, in decibels.</summary>
    public static double LoudnessLoss(Stereo sound)
    {
        var filtered = new Stereo(sound.Length);
        foreach (var (from, to) in sound.Sides.Zip(filtered.Sides))
        {
            from.CopyTo(to, 0);
            // Two filters in series form a fourth-order Butterworth high-pass: a steep cut without a peak.
            Cut(to, 0.5412);
            Cut(to, 1.3066);
        }
        return Loudness.Loudest(sound) - Loudness.Loudest(filtered);
    }

    private static void Cut(float[] side, double peak)
    {
        var width = Math.Tan(Math.PI * CutoffFrequency / Signal.Rate);
        var whole = 1 + width / peak + width * width;
        double x1 = 0, x2 = 0, y1 = 0, y2 = 0;
        for (var i = 0; i < side.Length; i++)
        {
            double x = side[i];
            var y = (x - 2 * x1 + x2 - 2 * (width * width - 1) * y1 - (1 - width / peak + width * width) * y2) / whole;
            (x2, x1, y2, y1) = (x1, x, y1, y);
            side[i] = (float)y;
        }
    }
}
