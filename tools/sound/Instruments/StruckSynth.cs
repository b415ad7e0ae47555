namespace Pawnhollow.Sound;

/// <summary>Synthesises sounds that are struck or plucked and then ring: bars, tongues, strings, wood, stone.</summary>
internal static class StruckSynth
{
    /// <summary>Excites the given vibration modes with a soft, slightly rough impulse, and adds the short noise of the touch.</summary>
    public static float[] Play(Random random, double seconds, double contact, double rough,
        (double Hertz, double Loudness, double Ring)[] modes, (double Hertz, double Loudness, double Fade) touch = default)
    {
        var sound = new float[Signal.Samples(seconds)];
        var push = Math.Max(8, Signal.Samples(contact));
        var force = new double[push];
        for (var i = 0; i < push; i++) force[i] = (1 - Math.Cos(2 * Math.PI * (i + 0.5) / push)) / push * (1 + rough * random.Noise());
        foreach (var (hertz, loudness, ring) in modes)
        {
            var mode = new Resonator(hertz, loudness, ring);
            for (var i = 0; i < sound.Length; i++) sound[i] += (float)mode.Next(i < push ? force[i] : 0);
        }
        if (touch.Loudness == 0) return sound;
        var skin = new Resonator(touch.Hertz, touch.Loudness, 3 / touch.Hertz);
        for (var i = 0; i < sound.Length; i++)
            sound[i] += (float)skin.Next(random.Noise() * Math.Exp(-i / (touch.Fade * Signal.Rate)));
        return sound;
    }

    /// <summary>Damps the sound: from <paramref name="at"/> on, it fades by 60 decibels in <paramref name="fade"/> seconds.</summary>
    public static float[] Damp(float[] sound, double at, double fade)
    {
        double gain = 1, step = Math.Pow(0.001, 1 / (fade * Signal.Rate));
        for (var i = Signal.Samples(at); i < sound.Length; i++) sound[i] *= (float)(gain *= step);
        return sound;
    }

    /// <summary>
    /// Returns the partials of a string that is plucked or struck at one point. High partials fade sooner. Each partial vibrates in two
    /// directions, one of which fades more slowly.
    /// </summary>
    /// <param name="hertz">Frequency of the string.</param>
    /// <param name="ring">Seconds until the lowest partial has faded.</param>
    /// <param name="damp">How much sooner high partials fade.</param>
    /// <param name="where">Position of the touch, as a share of the length.</param>
    /// <param name="dark">How much quieter each higher partial is.</param>
    /// <param name="stiff">Stiffness of the string, which raises the frequencies of high partials.</param>
    /// <param name="wood">Resonance frequency of the body.</param>
    public static IEnumerable<(double Hertz, double Loudness, double Ring)> String(double hertz, double ring, double damp, double where,
        double dark, double stiff, double wood = 1e6)
    {
        for (var k = 1; k <= 30; k++)
        {
            double partial = k * hertz * Math.Sqrt(1 + stiff * k * k), fade = ring / (1 + damp * partial / 1000);
            var loudness = Math.Abs(Math.Sin(k * Math.PI * where)) / Math.Pow(k, dark);
            if (partial > 10000) break;
            loudness *= 1 + 2 / (1 + Math.Pow((partial - wood) / 100, 2));
            yield return (partial * 0.9998, loudness, fade * 0.5);
            yield return (partial * 1.0002, loudness * 0.5, fade * 1.4);
        }
    }
}
