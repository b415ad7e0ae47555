namespace Pawnhollow.Sound;

/// <summary>Plays single notes and measures how far they are out of tune.</summary>
internal static class Tuning
{
    private const double MaxCents = 10;

    /// <summary>Checks every fourth semitone in the range of an instrument.</summary>
    public static Review Check(Instrument instrument)
    {
        var worst = Enumerable.Range(0, (instrument.High - instrument.Low) / 4 + 1).AsParallel()
            .Select(third => Math.Abs(Cents(instrument, instrument.Low + 4 * third))).Max();
        var review = new Review($"{instrument.Name} is in tune to {worst:0.0} cents");
        review.Expect(worst < MaxCents, $"more than {MaxCents} cents out of tune");
        return review;
    }

    /// <summary>Returns the deviation of a note from its pitch, in cents.</summary>
    private static double Cents(Instrument instrument, double pitch)
    {
        var sound = instrument.Play(new Note(0, 1, pitch, pitch, 1, instrument.Name), new Random((int)pitch));
        double best = 0;
        foreach (var step in new[] { 8.0, 1, 0.1 })
        {
            var middle = best;
            best = Enumerable.Range(-10, 21).Select(i => middle + i * step)
                .MaxBy(cents => Strength(sound, Pitch.Hertz(pitch + cents / 100)));
        }
        return best;
    }

    /// <summary>Returns the strength of one frequency in a sound. Skips the first 0.1 seconds.</summary>
    private static double Strength(float[] sound, double hertz)
    {
        int start = Signal.Samples(0.1), length = Math.Min(sound.Length - start, Signal.Samples(0.85));
        double real = 0, imaginary = 0, turn = 2 * Math.PI * hertz / Signal.Rate;
        var (stepY, stepX) = Math.SinCos(turn);
        double x = 1, y = 0;
        for (var i = 0; i < length; i++)
        {
            var value = sound[start + i] * (0.5 - 0.5 * Math.Cos(2 * Math.PI * i / length));
            real += value * x;
            imaginary += value * y;
            (x, y) = (x * stepX - y * stepY, x * stepY + y * stepX);
        }
        return real * real + imaginary * imaginary;
    }
}
