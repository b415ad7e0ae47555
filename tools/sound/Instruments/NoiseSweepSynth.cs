namespace Pawnhollow.Sound;

/// <summary>Synthesises wind and water: noise through a resonant filter whose frequency moves.</summary>
internal static class NoiseSweepSynth
{
    /// <summary>Renders a sound that becomes louder and brighter, then softer and darker.</summary>
    /// <param name="random">Random numbers for the noise.</param>
    /// <param name="length">Duration in seconds.</param>
    /// <param name="rise">Share of the duration until the sound is loudest.</param>
    /// <param name="from">Filter frequency at the start and the end, in hertz.</param>
    /// <param name="to">Filter frequency where the sound is loudest, in hertz.</param>
    /// <param name="wide">Bandwidth relative to the filter frequency.</param>
    /// <param name="gusts">Random variation of the loudness, from 0 to 1.</param>
    public static float[] Play(Random random, double length, double rise, double from, double to, double wide, double gusts = 0)
    {
        var sound = new float[Signal.Samples(length)];
        double first = 0, last = 0, deep = 0, deeper = 0, gust = 0, aim = 0;
        for (var i = 0; i < sound.Length; i++)
        {
            double part = (double)i / sound.Length, swell = part < rise ? Signal.Swell(part / rise) : Signal.Swell((1 - part) / (1 - rise));
            if (i % (Signal.Rate / 3) == 0) aim = random.Noise();
            gust += (aim - gust) / (Signal.Rate / 4);
            swell *= 1 + gusts * gust;
            double hertz = from * Math.Pow(to / from, Math.Clamp(swell, 0, 1.3)), turn = 2 * Math.Sin(Math.PI * hertz / Signal.Rate);
            // Two filters in series, to suppress distant frequencies more.
            deep += turn * first;
            first += turn * (random.Noise() - deep - wide * first);
            deeper += turn * last;
            last += turn * (wide * first - deeper - wide * last);
            sound[i] = (float)(swell * last);
        }
        return sound;
    }
}
