/*
 * Checks how long particles live, where they appear and what becomes of their object. Each test
 * adds an emitter, waits for a time chosen to fall before or after the end of its Life, and then
 * reads IsPlaying, Bounds, IsAlive or a pixel. Changes to a running emitter go through
 * RunOnMainThread.
 */
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Tests;

public sealed class ParticleTests : IDisposable
{
    private readonly TestGame game = new();

    public ParticleTests() => game.Add(new Camera());

    public void Dispose() => game.Dispose();

    [Fact]
    public void Particle_burst_destroys_its_object_after_fading()
    {
        var burst = new Particles("tests/squares#red") { Burst = 5, Size = 0.1f, Speed = 1, Direction = 0, Life = (0.5f, 1) };
        var gameObject = game.Add(new GameObject("Burst", burst));
        game.Wait(0.4);
        Assert.True(burst.IsPlaying);
        // After 0.4 seconds at speed 1 the particles are 0.4 units, or 32 pixels, to the right of
        // the centre. Being 8 pixels wide, they cover the point at 33.
        using (var look = game.TakeSnapshot()) Assert.Equal(new SKColor(255, 0, 0), look[640 + 33, 360]);
        // That makes 1.1 seconds in all, more than the longest life of 1, so the burst is over and
        // has taken its object along.
        game.Wait(0.7);
        Assert.False(gameObject.IsAlive);
        game.ExpectNoFailures();
    }

    [Fact]
    public void Burst_keeps_object_with_other_components_or_KeepWhenDone()
    {
        // The sprite keeps the coin alive after its burst, while the sparkle has only the flag to
        // protect it.
        var coin = game.Add(
            new GameObject("Coin", new Sprite("tests/squares#red"), new Particles("tests/squares#green") { Burst = 3, Life = 0.2f }));
        var sparkle = game.Add(new GameObject("Sparkle", new Particles("tests/squares#green") { Burst = 3, Life = 0.2f, KeepWhenDone = true }));
        game.Wait(1);
        Assert.True(coin.IsAlive);
        Assert.True(sparkle.IsAlive);
        var again = sparkle.Get<Particles>();
        game.RunOnMainThread(again.Play);
        Assert.True(again.IsPlaying);
    }

    [Fact]
    public void Particles_Play_Pause_and_Stop_apply_to_children()
    {
        var snow = new Particles("tests/squares#red") { Rate = 60, Life = 0.5f };
        var gameObject =
            game.Add(new GameObject("Weather", new Particles("tests/squares#red") { Rate = 60, Life = 0.5f, Prewarm = true }) { new GameObject("Snow", snow) });
        game.Wait(0.2);
        game.RunOnMainThread(gameObject.Get<Particles>().Pause);
        Assert.False(snow.IsPlaying);
        // Equal bounds a second later show that paused particles neither move nor age.
        var where = snow.Bounds;
        game.Wait(1);
        Assert.Equal(where, snow.Bounds);
        game.RunOnMainThread(gameObject.Get<Particles>().Play);
        // Stop ends only the supply. Particles already in the air live on for up to 0.5 seconds,
        // so the child still plays now but no longer after 0.7.
        game.RunOnMainThread(gameObject.Get<Particles>().Stop);
        Assert.True(snow.IsPlaying);
        game.Wait(0.7);
        Assert.False(snow.IsPlaying);
        Assert.True(gameObject.IsAlive);
        game.RunOnMainThread(gameObject.Get<Particles>().Play);
        game.Wait(0.1);
        Assert.True(snow.IsPlaying);
    }

    [Theory]
    [InlineData(false, 2)]
    [InlineData(true, 0)]
    public void Trail_stays_in_world_when_its_object_moves(bool staysInWorld, float expected)
    {
        var trail = new Particles("tests/squares#red") { Burst = 1, StaysInWorld = staysInWorld };
        var gameObject = game.Add(new GameObject("Trail", trail) { Scale = new Vector2(0.5f) });
        game.Wait(0.1);
        game.RunOnMainThread(() => gameObject.Position = new Vector2(2, 0));
        game.Wait(0.1);
        // Bounds are in pixels relative to the object, so they are converted to units and then to
        // the world. A particle left at the world origin is at -4 within the object, as -4 * 0.5 +
        // 2 = 0.
        Assert.Equal(expected, gameObject.ToWorld(new Vector2(trail.Bounds.MidX, 0) / Units.PixelsPerUnit).X, 0.001f);
    }

    [Fact]
    public void Trail_that_plays_again_begins_at_new_position()
    {
        var trail = new Particles("tests/squares#red") { Burst = 1, Life = 0.1f, StaysInWorld = true, KeepWhenDone = true };
        var gameObject = game.Add(new GameObject("Trail", trail));
        game.Wait(0.2);
        game.RunOnMainThread(() =>
        {
            gameObject.Position = new Vector2(2, 0);
            trail.Play();
        });
        game.Step();
        // Bounds are relative to the object, so 0 means its new place. A particle born at the old
        // one would be 2 units to the left.
        Assert.Equal(0, trail.Bounds.MidX, 0.001f);
    }
}
