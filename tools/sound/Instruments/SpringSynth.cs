/*
 * Renders two unrelated sounds as raw samples, which Instrument.Play later normalises. Boing adds
 * up harmonics of one running phase, while Creak sends short pushes through four resonators. Both
 * keep their state in locals, so calls do not affect each other.
 */
namespace Pawnhollow.Sound;

/// <summary>Synthesises springs and creaking joints.</summary>
internal static class SpringSynth
{
    /// <summary>Renders a steel spring. Its pitch wobbles less and less, while its overtones become brighter and darker.</summary>
    public static float[] Boing(Stroke stroke)
    {
        var sound = new float[Signal.Samples(stroke.Length + 0.5)];
        double phase = 0;
        for (var i = 0; i < sound.Length; i++)
        {
            var t = (double)i / Signal.Rate;
            var wobble = Math.Sin(2 * Math.PI * (11 - 3 * Math.Min(1, t)) * t) * Math.Exp(-t / (0.4 * stroke.Length));
            var glide = stroke.Note.Pitch + (stroke.Note.To - stroke.Note.Pitch) * Math.Min(1, t / stroke.Length);
            phase += 2 * Math.PI * Pitch.Hertz(glide + 1.4 * wobble) / Signal.Rate;
            double open = 0.5 + 0.5 * wobble, sum = Math.Sin(phase);
            // The loudest overtones lie around k = 2 + 4 * open: near 4 at the start, where wobble
            // is 0, and between 2 and 6 as it swings.
            for (var k = 2; k <= 9; k++) sum += Math.Sin(k * phase) * 0.8 / k / (1 + Math.Pow((k - 2 - 4 * open) / 1.6, 2));
            sound[i] = (float)(sum * Signal.Swell(t / 0.006) * Math.Exp(-t / (0.27 * stroke.Length)));
        }
        return sound;
    }

    /// <summary>Renders creaking wood, which sticks and slips: small knocks that follow each other faster, then slower.</summary>
    public static float[] Creak(Random random, double length, double slow, double quick)
    {
        var sound = new float[Signal.Samples(length + 0.1)];
        Resonator[] modes = [new(430, 1, 0.03), new(790, 0.7, 0.025), new(1320, 0.35, 0.018), new(2150, 0.12, 0.012)];
        double next = 0, force = 0;
        for (var i = 0; i < sound.Length; i++)
        {
            double t = (double)i / Signal.Rate, swell = Signal.Swell(t / length * 2) * Signal.Swell((length - t) / length * 2);
            if (t >= next && t < length)
            {
                force = swell * (0.8 + 0.2 * random.Noise());
                // The gap is one over the current rate: with 35 and 110, about 29 ms where swell
                // is 0 and 9 ms where it is 1, varied by chance.
                next = t + (1 + 0.12 * random.Noise()) / (slow + (quick - slow) * swell);
            }
            force *= 0.93;
            double sum = 0;
            // Resonator is a mutable struct, so it must be called through the array element; a
            // copy in a local would lose the ringing.
            for (var k = 0; k < modes.Length; k++) sum += modes[k].Next(force);
            sound[i] = (float)sum;
        }
        return sound;
    }
}
