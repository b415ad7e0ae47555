using System.Numerics;

namespace Pawnhollow.Tests;

public sealed class EasingTests
{
    [Theory]
    [InlineData(Ease.Linear, 0.25, 0.25)]
    [InlineData(Ease.QuadOut, 0.25, 0.4375)]
    [InlineData(Ease.QuadIn, 0.25, 0.0625)]
    [InlineData(Ease.QuadInOut, 0.75, 0.875)]
    [InlineData(Ease.CubicIn, 0.5, 0.125)]
    [InlineData(Ease.CubicInOut, 0.75, 0.9375)]
    [InlineData(Ease.QuartOut, 0.5, 0.9375)]
    [InlineData(Ease.QuartInOut, 0.75, 0.96875)]
    [InlineData(Ease.QuintIn, 0.5, 0.03125)]
    [InlineData(Ease.QuintInOut, 0.75, 0.984375)]
    [InlineData(Ease.CircOut, 0.5, 0.8660254)]
    [InlineData(Ease.CircInOut, 0.75, 0.9330127)]
    [InlineData(Ease.SineOut, 0.5, 0.70710678)]
    [InlineData(Ease.SineInOut, 0.25, 0.35355339)]
    [InlineData(Ease.SineInOut, 0.75, 0.64644661)]
    [InlineData(Ease.ExpoOut, 0.5, 0.96875)]
    [InlineData(Ease.ExpoIn, 0.5, 0.03125)]
    [InlineData(Ease.ExpoInOut, 0.25, 0.015625)]
    [InlineData(Ease.ElasticOut, 0.1, 1.25)]
    [InlineData(Ease.ElasticOut, 0.5, 1.015625)]
    [InlineData(Ease.ElasticIn, 0, -1.0 / 2048)]
    [InlineData(Ease.ElasticInOut, 0, 0.0000848)]
    [InlineData(Ease.BounceOut, 0.2, 0.3025)]
    [InlineData(Ease.BounceOut, 0.5, 0.765625)]
    [InlineData(Ease.BounceOut, 0.8, 0.94)]
    [InlineData(Ease.BounceOut, 0.95, 0.9845313)]
    [InlineData(Ease.BounceIn, 0.5, 0.234375)]
    [InlineData(Ease.BackIn, 0.5, -0.0876975)]
    [InlineData(Ease.BackOut, 0.5, 1.0876975)]
    [InlineData(Ease.BackInOut, 0.25, -0.0996819)]
    public void CurvesHoldTheirValues(Ease ease, double time, double expected) =>
        Assert.Equal(expected, Interpolation.Interpolate(0, 1, (float)time, 1, ease), 0.00001);

    [Fact]
    public void EveryCurveLeadsFromStartToEndThroughTheMiddle()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            Assert.Equal(3, Interpolation.Interpolate(3, 5, 0, 2, ease), 0.0025);
            Assert.Equal(5, Interpolation.Interpolate(3, 5, 2, 2, ease), 0.0025);
            if (ease.ToString().Length > 8 && ease.ToString() is var name && (name.EndsWith("InOut") || name.EndsWith("OutIn")))
                Assert.Equal(4, Interpolation.Interpolate(3, 5, 1, 2, ease), 0.001);
        }
    }

    [Fact]
    public void PointsStayOnTheWayAndNumbersOvershoot()
    {
        Assert.Equal(10.877, Interpolation.Interpolate(0, 10, 0.5f, 1, Ease.BackOut), 0.001);
        Assert.Equal(new Vector3(10), Interpolation.Interpolate(Vector3.Zero, new Vector3(10), 0.5f, 1, Ease.BackOut));
    }
}
