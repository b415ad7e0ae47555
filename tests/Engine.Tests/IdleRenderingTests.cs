using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>With a GPU, an idle game renders fewer frames, and skips those that are identical to the previous one.</summary>
public sealed class IdleRenderingTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly GpuSurface screen = new();
    private readonly Dot dot = new();

    public IdleRenderingTests()
    {
        game.Add(new Camera());
        game.Add(dot);
        game.Game.Display.Surface = screen;
    }

    public void Dispose()
    {
        game.Game.Display.Surface = null;
        game.Dispose();
        screen.Dispose();
    }

    [Fact]
    public void Identical_frame_is_not_presented_again()
    {
        game.Wait(1);
        Assert.True(game.Game.Display.IsIdle);
        Assert.Equal(0, CountFrames(60));
        dot.Tint = SKColors.Red;
        Assert.Equal(1, CountFrames(10));
        // The system has lost the content of the screen, so it must be painted again.
        screen.LoseContent();
        Assert.Equal(1, CountFrames(10));
    }

    [Fact]
    public void Touch_ends_idle_mode_at_once()
    {
        game.Wait(1);
        game.Game.Input.Press(new(100, 100));
        Assert.Equal(20, CountFrames(20));
        Assert.False(game.Game.Display.IsIdle);
        game.Game.Input.Release(new(100, 100));
        game.Wait(1);
        Assert.True(game.Game.Display.IsIdle);
    }

    /// <summary>Slow drift, by a pixel now and then, looks just as smooth at a lower frame rate. Walking does not.</summary>
    [Theory]
    [InlineData(0.1f, true)]
    [InlineData(1, false)]
    public void Fast_motion_keeps_full_frame_rate(float unitsPerSecond, bool isIdle)
    {
        game.Wait(1);
        for (var time = 0.0; time < 2;)
        {
            var seconds = game.Game.Display.IsIdle ? 1 / 15.0 : 1 / 60.0;
            time += seconds;
            dot.GameObject.Position += new Vector2(unitsPerSecond * (float)seconds, 0);
            var before = screen.FrameCount;
            game.Step(1, seconds);
            if (time < 0.2) continue;
            Assert.Equal(isIdle, game.Game.Display.IsIdle);
            if (!isIdle) Assert.Equal(before + 1, screen.FrameCount);
        }
    }

    /// <summary>Ambient motion slows down until it looks as smooth at 4 frames per second as it did at 15.</summary>
    [Fact]
    public void Ambient_motion_slows_down_while_idle_until_next_touch()
    {
        var ambientClock = game.Game.Clock.Ambient;
        StepAtIdleRate(9);
        Assert.Equal(1, ambientClock.Speed);
        StepAtIdleRate(30);
        Assert.Equal((0.25f, true), (ambientClock.Speed, game.Game.Display.IdleFrameTime > 0.2));
        game.Game.Input.Press(new(100, 100));
        game.Step();
        Assert.Equal(0, game.Game.Display.IdleFrameTime);
        game.Wait(1.1);
        Assert.Equal(1, ambientClock.Speed);
    }

    [Fact]
    public void Tween_started_when_idle_begins_smoothly()
    {
        StepAtIdleRate(40);
        var values = new List<float>();
        game.RunOnMainThread(() => _ = dot.Run(async () => await Tween(1, t =>
        {
            dot.GameObject.Position = new(2 * t, 0);
            values.Add(t);
        })));
        StepAtIdleRate(0.5);
        Assert.InRange(values[0], 0, 0.07f);
        Assert.All(values.Zip(values.Skip(1)), two => Assert.InRange(two.Second - two.First, 0, 0.07f));
    }

    [Fact]
    public void Fading_sound_ends_idle_mode()
    {
        var music = game.Add(new SoundSource("effects/knock") { Loop = true, PlaysFromStart = true });
        game.Wait(1);
        Assert.True(game.Game.Display.IsIdle);
        game.RunOnMainThread(() => music.Volume = 0.9f);
        Assert.False(game.Game.Display.IsIdle);
    }

    /// <summary>Steps the game as a window does: at a lower frame rate while the display is idle.</summary>
    private void StepAtIdleRate(double seconds)
    {
        for (var end = game.Game.Clock.RealTime + seconds; game.Game.Clock.RealTime < end;)
            game.Step(1, Math.Max(1 / 60.0, game.Game.Display.IdleFrameTime));
    }

    private int CountFrames(int frames)
    {
        var before = screen.FrameCount;
        game.Step(frames);
        return screen.FrameCount - before;
    }

    private sealed class Dot : Visual
    {
        public override SKRect Bounds => new(-20, -20, 20, 20);

        protected override bool IsRecordable => true;

        protected override void Draw(SKCanvas canvas)
        {
            if (canvas.TryRecord(Bounds, Tint.GetHashCode())) return;
            using var paint = new SKPaint { Color = Tint };
            canvas.DrawRect(Bounds, paint);
        }
    }

    /// <summary>A surface in memory that reports a GPU and counts its frames.</summary>
    private sealed class GpuSurface : ISurface, IDisposable
    {
        private SKSurface surface = Make();

        public GpuInfo Gpu { get; } = new("A card", "", "", "");

        public int FrameCount { get; private set; }

        public SKCanvas Begin() => surface.Canvas;

        public void End() => FrameCount++;

        public void LoseContent()
        {
            surface.Dispose();
            surface = Make();
        }

        public void Dispose() => surface.Dispose();

        private static SKSurface Make() => SKSurface.Create(new SKImageInfo(1280, 720));
    }
}
