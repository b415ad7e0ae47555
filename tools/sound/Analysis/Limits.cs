namespace Pawnhollow.Sound;

/// <summary>Limits for loudness, length and sharpness that a finished sound must keep.</summary>
/// <param name="Loudness">In LUFS: of the whole sound if it loops, else of its loudest 0.4 seconds.</param>
/// <param name="Loops">Whether the sound loops, so that its end must match its start.</param>
/// <param name="Seconds">Maximum length.</param>
/// <param name="Sharpness">Maximum share of the energy above 5 kHz, in percent.</param>
internal sealed record Limits(double Loudness, bool Loops, double Seconds, double Sharpness)
{
    private const double MaxPeak = -1.5;

    /// <summary>Maximum loudness that an effect may lose on a small loudspeaker, in decibels.</summary>
    private const double MaxLoudnessLoss = 4;

    public Review Check(Stereo sound)
    {
        double loudness = Loops ? Sound.Loudness.Whole(sound) : Sound.Loudness.Loudest(sound), peak = Signal.Decibels(sound.Peak);
        double sharpness = Spectrum.Sharpness(sound), edge = 0, jump = 0, middle = 0;
        foreach (var side in sound.Sides)
        {
            edge = Math.Max(edge, Loops ? Math.Abs(side[0] - side[^1]) : Math.Max(Math.Abs(side[0]), Math.Abs(side[^1])));
            for (var i = 1; i < side.Length; i++) jump = Math.Max(jump, Math.Abs(side[i] - side[i - 1]));
            middle = Math.Max(middle, Math.Abs(side.Average()));
        }
        var review = new Review($"{sound.Seconds,6:0.00} s {loudness,6:0.0} LUFS, peak {peak,5:0.0} dB, sharp {sharpness,5:0.00} %, "
            + $"{(Loops ? "seam" : "ends")} {edge:0.0000}");
        // Short knocks may measure up to 2 LU lower, because they seem louder than they measure.
        review.Expect(loudness < Loudness + 0.3 && loudness > Loudness - (Loops ? 0.3 : 2.4), $"should have {Loudness} LUFS");
        review.Expect(peak < MaxPeak, $"peak over {MaxPeak} dB");
        review.Expect(sound.Seconds <= Seconds, $"longer than {Seconds} s");
        review.Expect(sharpness <= Sharpness, $"more than {Sharpness} % above 5 kHz");
        if (!Loops) review.Expect(SmallLoudspeaker.LoudnessLoss(sound) <= MaxLoudnessLoss,
            $"more than {MaxLoudnessLoss} dB softer without what lies below 250 Hz");
        review.Expect(middle < 0.001, "does not swing around zero");
        review.Expect(edge < (Loops ? jump / 4 : 0.002),
            Loops ? "its end does not meet its beginning" : "does not begin and end in silence");
        return review;
    }
}
