/*
 * Checks the easing curves behind Interpolation.Interpolate, whose arguments are start, end,
 * elapsed time, duration and curve. One table pins four points on each listed curve, and a second
 * covers values near the beginning of elastic curves, where they may miss 0. A loop over the whole
 * enum then tests both ends and, for combined curves, the middle. The last test compares the
 * number overload with the vector overload on a curve that goes past its end value.
 */
using System.Numerics;

namespace Pawnhollow.Tests;

public sealed class EasingTests
{
    /// <summary>Exact values after 10, 40, 70 and 90 % of the time, calculated without the game's code.</summary>
    [Theory]
    [InlineData(Ease.Linear, 0.1, 0.4, 0.7, 0.9)]
    [InlineData(Ease.QuadOut, 0.19, 0.64, 0.91, 0.99)]
    [InlineData(Ease.QuadIn, 0.01, 0.16, 0.49, 0.81)]
    [InlineData(Ease.QuadInOut, 0.02, 0.32, 0.82, 0.98)]
    [InlineData(Ease.QuadOutIn, 0.18, 0.48, 0.58, 0.82)]
    [InlineData(Ease.ExpoOut, 0.5, 0.9375, 0.99219, 0.99805)]
    [InlineData(Ease.ExpoIn, 0.00195, 0.01562, 0.125, 0.5)]
    [InlineData(Ease.ExpoInOut, 0.00195, 0.125, 0.96875, 0.99805)]
    [InlineData(Ease.ExpoOutIn, 0.375, 0.49805, 0.50781, 0.625)]
    [InlineData(Ease.CubicOut, 0.271, 0.784, 0.973, 0.999)]
    [InlineData(Ease.CubicIn, 0.001, 0.064, 0.343, 0.729)]
    [InlineData(Ease.CubicInOut, 0.004, 0.256, 0.892, 0.996)]
    [InlineData(Ease.CubicOutIn, 0.244, 0.496, 0.532, 0.756)]
    [InlineData(Ease.QuartOut, 0.3439, 0.8704, 0.9919, 0.9999)]
    [InlineData(Ease.QuartIn, 0.0001, 0.0256, 0.2401, 0.6561)]
    [InlineData(Ease.QuartInOut, 0.0008, 0.2048, 0.9352, 0.9992)]
    [InlineData(Ease.QuartOutIn, 0.2952, 0.4992, 0.5128, 0.7048)]
    [InlineData(Ease.QuintOut, 0.40951, 0.92224, 0.99757, 0.99999)]
    [InlineData(Ease.QuintIn, 0.00001, 0.01024, 0.16807, 0.59049)]
    [InlineData(Ease.QuintInOut, 0.00016, 0.16384, 0.96112, 0.99984)]
    [InlineData(Ease.QuintOutIn, 0.33616, 0.49984, 0.50512, 0.66384)]
    [InlineData(Ease.CircOut, 0.43589, 0.8, 0.95394, 0.99499)]
    [InlineData(Ease.CircIn, 0.00501, 0.08348, 0.28586, 0.56411)]
    [InlineData(Ease.CircInOut, 0.0101, 0.2, 0.9, 0.9899)]
    [InlineData(Ease.CircOutIn, 0.3, 0.4899, 0.54174, 0.7)]
    [InlineData(Ease.SineOut, 0.15643, 0.58779, 0.89101, 0.98769)]
    [InlineData(Ease.SineIn, 0.01231, 0.19098, 0.54601, 0.84357)]
    [InlineData(Ease.SineInOut, 0.15451, 0.47553, 0.59549, 0.84549)]
    [InlineData(Ease.SineOutIn, 0.15451, 0.47553, 0.59549, 0.84549)]
    [InlineData(Ease.ElasticOut, 1.25, 1.03125, 1.00391, 0.99805)]
    [InlineData(Ease.ElasticIn, 0.00195, 0.01562, 0.125, -0.25)]
    [InlineData(Ease.ElasticInOut, 0.00034, -0.11746, 0.97606, 0.99966)]
    [InlineData(Ease.ElasticOutIn, 0.5625, 0.50098, 0.50781, 0.4375)]
    [InlineData(Ease.BounceOut, 0.07563, 0.91, 0.93063, 0.98812)]
    [InlineData(Ease.BounceIn, 0.01188, 0.2275, 0.31937, 0.92438)]
    [InlineData(Ease.BounceInOut, 0.03, 0.34875, 0.955, 0.97)]
    [InlineData(Ease.BounceOutIn, 0.15125, 0.47, 0.61375, 0.84875)]
    [InlineData(Ease.BackOut, 0.40883, 1.02903, 1.0802, 1.01431)]
    [InlineData(Ease.BackIn, -0.01431, -0.09935, 0.09287, 0.59117)]
    [InlineData(Ease.BackInOut, -0.03752, 0.08993, 1.07883, 1.03752)]
    [InlineData(Ease.BackOutIn, 0.3529, 0.52323, 0.45032, 0.6471)]
    public void Ease_curves_have_exact_values(Ease ease, double early, double before, double after, double late)
    {
        // With start 0, end 1 and duration 1, the result is the bare curve factor, so it compares
        // directly with the table. QuadOut at 0.4, for example, gives 1 - 0.6 * 0.6 = 0.64.
        double[] values = [.. new[] { 0.1f, 0.4f, 0.7f, 0.9f }.Select(time => (double)Interpolation.Interpolate(0, 1, time, 1, ease))];
        // The table is rounded to five decimals, which alone can be off by 0.000005; the tolerance
        // also leaves room for float arithmetic.
        Assert.Equal([early, before, after, late], values, (expected, value) => Math.Abs(expected - value) < 0.00003);
    }

    /// <summary>Elastic curves are cut off at their start, so some do not begin at exactly 0.</summary>
    [Theory]
    [InlineData(Ease.ElasticIn, 0, -1.0 / 2048)]
    [InlineData(Ease.ElasticInOut, 0, 0.0000848)]
    [InlineData(Ease.ElasticOut, 0.1, 1.25)]
    public void Elastic_curves_are_cut_off_at_their_start(Ease ease, double time, double expected) =>
        Assert.Equal(expected, Interpolation.Interpolate(0, 1, (float)time, 1, ease), 0.00001);

    [Fact]
    public void Ease_curves_run_from_start_to_end_through_middle()
    {
        // Going through the enum includes a newly added curve here without a new data row.
        foreach (var ease in Enum.GetValues<Ease>())
        {
            // Some curves miss their ends slightly, and the range of 2 doubles that error.
            // ElasticIn starts at -1/2048, so this call gives about 2.999, still within 0.0025.
            Assert.Equal(3, Interpolation.Interpolate(3, 5, 0, 2, ease), 0.0025);
            Assert.Equal(5, Interpolation.Interpolate(3, 5, 2, 2, ease), 0.0025);
            // Only curves made of two halves must be half-way at half time; QuadIn has reached
            // just 0.25 there and would give 3.5. The suffixes pick them out, and the pattern with
            // var always matches and merely names the string.
            if (ease.ToString().Length > 8 && ease.ToString() is var name && (name.EndsWith("InOut") || name.EndsWith("OutIn")))
                Assert.Equal(4, Interpolation.Interpolate(3, 5, 1, 2, ease), 0.001);
        }
    }

    [Fact]
    public void Interpolate_overshoots_for_numbers_but_not_for_vectors()
    {
        // At half time BackOut has a factor of about 1.0877, so a number may pass its end value of
        // 10.
        Assert.Equal(10.877, Interpolation.Interpolate(0, 10, 0.5f, 1, Ease.BackOut), 0.001);
        // The same factor must not carry a vector past its target: the comparison has no tolerance
        // and expects exactly 10 in each component.
        Assert.Equal(new Vector3(10), Interpolation.Interpolate(Vector3.Zero, new Vector3(10), 0.5f, 1, Ease.BackOut));
    }
}
