namespace Pawnhollow.Sound;

/// <summary>A single vibration mode of a body (two-pole filter). Excited by a blow or by noise, it rings at its own frequency.</summary>
internal struct Resonator
{
    private readonly double keep;
    private readonly double lose;
    private readonly double gain;
    private double last;
    private double before;

    /// <param name="hertz">Frequency of the mode.</param>
    /// <param name="loudness">Gain of the excitation.</param>
    /// <param name="ring">Seconds until it has faded by 60 decibels.</param>
    public Resonator(double hertz, double loudness, double ring)
    {
        double angle = 2 * Math.PI * hertz / Signal.Rate, radius = Math.Pow(0.001, 1 / (ring * Signal.Rate));
        keep = 2 * radius * Math.Cos(angle);
        lose = radius * radius;
        gain = hertz < 15000 ? loudness * Math.Sin(angle) : 0;
    }

    public double Next(double force)
    {
        var now = gain * force + keep * last - lose * before;
        before = last;
        return last = now;
    }
}
