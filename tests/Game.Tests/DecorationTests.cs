using SkiaSharp;

namespace Pawnhollow.Tests;

public sealed class DecorationTests : IDisposable
{
    private readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void OffsetMat_scrolls_pattern_with_game_clock()
    {
        var stream = new Pattern("beach/water", new SKRect(0, 0, 100, 100));
        game.Add(new GameObject("Stream", stream, new OffsetMat { ScrollSpeedX = 0.5f, ScrollSpeedY = 0 }));
        game.Wait(4);
        Assert.Equal((float)game.Game.Clock.Time * 0.5f, stream.Offset.X, 0.001f);
        Assert.InRange(stream.Offset.X, 1.99f, 2.05f);
        var before = stream.Offset;
        game.Game.Clock.Pause();
        game.Wait(1);
        Assert.Equal(before, stream.Offset);
    }

    [Fact]
    public void BlinkSprite_restarts_its_pulse_when_enabled()
    {
        var star = new GameObject("Star");
        var pulse = new BlinkSprite { ToBlink = star };
        game.Add(new GameObject("Sky", pulse) { star });
        game.Step();
        game.RunOnMainThread(() => pulse.Enabled = false);
        game.RunOnMainThread(() => pulse.Enabled = true);
        var steady = Follow(30);
        Assert.InRange(steady[0], 0.5f, 0.6f);
        Assert.Equal(1.2f, steady.Max(), 0.01f);
        game.RunOnMainThread(() => pulse.Enabled = false);
        var rest = Follow(3);
        Assert.Single(rest.Distinct());
        game.RunOnMainThread(() => pulse.Enabled = true);
        Assert.Equal(steady, Follow(30));

        float[] Follow(int frames)
        {
            var sizes = new float[frames];
            for (var i = 0; i < frames; i++)
            {
                sizes[i] = star.Scale.X;
                game.Step();
            }
            return sizes;
        }
    }

    /// <summary>
    /// The band of shallow water begins slightly behind the line, keeps its minimal thickness, and moves only if `speed` is above 0.
    /// </summary>
    [Theory]
    [InlineData(false, 0, 11)]
    [InlineData(false, 1, 11)]
    [InlineData(true, 1, 10)]
    public void Waves_follow_line_and_move_only_if_time_scale_is_set(bool closed, float speed, int samples)
    {
        game.Add(new Camera());
        var mesh = new Mesh();
        game.Add(new GameObject("Surf", mesh, new Waves
        {
            Line = new Line([new(new(0, 0)), new(new(6, 0)), new(new(6, -6))], closed),
            MinimalThickness = 0.3f,
            RayLength = 0.5f,
            ExternalDecal = 0.2f,
            TimeScale = speed,
        }));
        var tops = new List<float>();
        for (var i = 0; i < 50; i++)
        {
            game.Wait(0.1);
            tops.Add(-mesh.Bounds.Top / Units.PixelsPerUnit);
        }
        Assert.Equal(3 * samples, mesh.PointCount);
        // The outer edge fades out within one or two pixels.
        Assert.All(tops, top => Assert.InRange(top, 0.1f, 0.3f + 0.5f - 0.2f + 0.03f));
        Assert.Equal(speed > 0, tops.Distinct().Count() > 10);
    }
}
