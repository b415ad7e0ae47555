namespace Pawnhollow.Sound;

/// <summary>Air and water that rush by: noise through a resonance that moves.</summary>
internal static class NoiseSweepSynth
{
    /// <summary>Swells, grows brighter on the way, and sinks again.</summary>
    /// <param name="random">The chance behind the noise.</param>
    /// <param name="length">Seconds.</param>
    /// <param name="rise">The part of them until it is strongest.</param>
    /// <param name="from">The pitch of the resonance at both ends, in hertz.</param>
    /// <param name="to">Its pitch where the sound is strongest.</param>
    /// <param name="wide">How far the noise reaches around it: 1 as far as the pitch is high.</param>
    /// <param name="gusts">How unsteady it is, from 0 to 1.</param>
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
            // Two resonances, one after the other, so that little is left of what lies far away.
            deep += turn * first;
            first += turn * (random.Noise() - deep - wide * first);
            deeper += turn * last;
            last += turn * (wide * first - deeper - wide * last);
            sound[i] = (float)(swell * last);
        }
        return sound;
    }
}
