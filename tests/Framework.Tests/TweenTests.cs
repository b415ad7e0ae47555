using System.Numerics;
using Pawnhollow.Framework;
using SkiaSharp;

namespace Pawnhollow.Tests;

public sealed class TweenTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly GameObject gameObject;
    private readonly Sprite sprite = new();

    public TweenTests() => gameObject = game.Add(new GameObject("Coin", sprite));

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    [Fact]
    public void Tween_starts_at_once_and_completes_frame_after_last_value()
    {
        game.Step(1, 0.05);
        var values = new List<float>();
        var tween = game.Begin(() => Tweens.Interpolate(0, 10, 0.2, Ease.Linear, values.Add));
        Assert.Equal([2.5f], values);
        game.Step(3, 0.05);
        Assert.Equal([2.5f, 5, 7.5f, 10], values);
        Assert.False(tween.IsCompleted);
        game.Step(1, 0.05);
        Assert.True(tween.IsCompletedSuccessfully);
        Assert.Equal(4, values.Count);
    }

    public static TheoryData<Ease> Curves => [.. Enum.GetValues<Ease>()];

    /// <summary>The last value is exact in spite of rounding errors, and even if the duration is no multiple of the frame time.</summary>
    [Theory]
    [MemberData(nameof(Curves))]
    public void Tween_ends_exactly_on_target(Ease ease)
    {
        var tween = game.Begin(() => All(
            gameObject.Scale(0.7f, 0.3, ease, from: 0.1f), gameObject.Move(new(0.3f, -0.9f), 0.25, ease, Ease.Linear), gameObject.Rotate(33.3f, 0.2, ease),
            sprite.Fade(0.3f, 0.1, ease), sprite.ChangeColour(new SKColor(1, 2, 3, 4), 0.3, ease)));
        game.Step(30, 0.017);
        Assert.True(tween.IsCompletedSuccessfully);
        Assert.Equal((new Vector2(0.7f), new Vector2(0.3f, -0.9f), 33.3f, 0.3f), (gameObject.Scale, gameObject.Position, gameObject.Rotation, sprite.Opacity));
        Assert.Equal(new SKColor(1, 2, 3, 4), sprite.Tint);
    }

    [Fact]
    public void Cancelled_tween_keeps_reached_value_for_next_tween()
    {
        using var stop = new CancellationTokenSource();
        var tween = game.Begin(() => gameObject.Move(new(10, 0), 1, token: stop.Token));
        game.Step(10, 0.05);
        var place = gameObject.Position;
        Assert.InRange(place.X, 4, 6);
        stop.Cancel();
        game.Step(2);
        Assert.True(tween.IsCanceled);
        Assert.Equal(place, gameObject.Position);
        _ = game.Begin(() => gameObject.Move(new(0, 0), 1));
        Assert.Equal(place.X, gameObject.Position.X, 0.5);
        game.Step(40, 0.05);
        Assert.Equal(Vector2.Zero, gameObject.Position);
    }

    [Fact]
    public void Tween_completes_without_error_when_object_is_destroyed()
    {
        var other = game.Add(new GameObject("Other"));
        var tweens = new[]
        {
            game.Begin(() => gameObject.Shake(1, 0.1f)), game.Begin(() => sprite.Fade(0, 1, deactivateOnInvisible: true)),
            game.Begin(() => new[] { other, gameObject }.Scale(1, 3, 1)), game.Begin(() => gameObject.Bounce(1, 2, 0.3, Ease.QuadOut, Ease.QuadIn, () => true)),
            game.Begin(() => gameObject.Bounce(0.1f, 5, () => true, true)),
        };
        game.Step(10, 0.05);
        game.RunOnMainThread(gameObject.Destroy);
        game.Step(2);
        Assert.All(tweens, tween => Assert.True(tween.IsCompletedSuccessfully));
        Assert.InRange(other.Scale.X, 1.5f, 2.5f);
    }

    [Fact]
    public void Fade_activates_shown_object_and_can_deactivate_hidden_one()
    {
        game.RunOnMainThread(() => gameObject.Active = false);
        game.RunToEnd(() => sprite.Fade(0, 0.1));
        Assert.False(gameObject.Active);
        game.RunToEnd(() => sprite.Fade(0.5f, 0.1));
        Assert.True(gameObject.Active);
        game.RunToEnd(() => sprite.Fade(0.001f, 0.1, deactivateOnInvisible: true));
        Assert.True(gameObject.Active);
        game.RunToEnd(() => sprite.Fade(0, 0, deactivateOnInvisible: true));
        Assert.False(gameObject.Active);
    }

    [Fact]
    public void Shake_stays_near_position_and_returns_to_it()
    {
        gameObject.Position = new(3, 4);
        var tween = game.Begin(() => gameObject.Shake(0.5, 0.2f));
        for (var i = 0; i < 25; i++)
        {
            Assert.NotEqual(new Vector2(3, 4), gameObject.Position);
            Assert.True(Vector2.Distance(new(3, 4), gameObject.Position) <= 0.29f);
            game.Step(1, 0.02);
        }
        game.Step(2, 0.02);
        Assert.True(tween.IsCompleted);
        Assert.Equal(new(3, 4), gameObject.Position);
    }

    /// <summary>A routine stops its waits when it ends, for example the turn in which the player touched a barrier.</summary>
    [Fact]
    public void Shake_continues_after_routine_that_started_it()
    {
        gameObject.Position = new(3, 4);
        game.RunToEnd(() => sprite.Run(() =>
        {
            _ = gameObject.Shake(0.4, 0.04f);
            return Task.CompletedTask;
        }).AsTask());
        var first = gameObject.Position;
        game.Wait(0.2);
        Assert.NotEqual(first, gameObject.Position);
        game.Wait(0.4);
        Assert.Equal(new(3, 4), gameObject.Position);
    }

    [Fact]
    public void Shake_during_another_one_returns_to_first_position()
    {
        gameObject.Position = new(3, 4);
        for (var i = 0; i < 50; i++)
        {
            _ = game.Begin(() => gameObject.Shake(0.4, 0.04f));
            game.Wait(0.2);
        }
        game.Wait(1);
        Assert.Equal(new(3, 4), gameObject.Position);
    }

    [Fact]
    public void Failed_shake_of_inactive_object_does_not_affect_next_one()
    {
        game.RunOnMainThread(() => gameObject.Active = false);
        Assert.True(game.Begin(() => gameObject.Shake(0.1, 0.04f)).IsFaulted);
        game.RunOnMainThread(() => gameObject.Active = true);
        gameObject.Position = new(3, 4);
        game.RunToEnd(() => gameObject.Shake(0.1, 0.04f));
        Assert.Equal(new(3, 4), gameObject.Position);
    }

    [Fact]
    public void Punch_swings_around_original_size_even_if_repeated()
    {
        gameObject.Scale = new(2);
        var sizes = new List<float>();
        _ = game.Begin(() => gameObject.Punch(by: 0.3f, over: 0.4));
        for (var i = 0; i < 4; i++) Ring();
        // The second punch begins before the first has ended.
        var last = game.Begin(() => gameObject.Punch(by: 0.3f, over: 0.4));
        for (var i = 0; i < 24; i++) Ring();
        Assert.InRange(sizes.Max(), 2.4f, 2.6f);
        Assert.InRange(sizes.Min(), 1.5f, 1.8f);
        Assert.Equal((new Vector2(2), true), (gameObject.Scale, last.IsCompleted));

        void Ring()
        {
            game.Step(1, 0.02);
            sizes.Add(gameObject.Scale.X);
        }
    }

    [Fact]
    public void Bounce_ends_after_whole_rounds_at_original_size()
    {
        var rounds = 0;
        game.RunToEnd(() => gameObject.Bounce(1, 2, 0, Ease.Linear, Ease.Linear, () => rounds++ < 3));
        Assert.Equal((4, Vector2.One), (rounds, gameObject.Scale));
        var goesOn = true;
        var breath = game.Begin(() => gameObject.Bounce(0.2f, 5, () => goesOn, comesBack: true));
        game.Step(12, 0.02);
        Assert.InRange(gameObject.Scale.X, 1.1f, 1.2f);
        goesOn = false;
        game.Step(25, 0.02);
        Assert.True(breath.IsCompleted);
        Assert.Equal(Vector2.One, gameObject.Scale);
    }

    [Fact]
    public void Pause_stops_world_tweens_but_not_UI_tweens()
    {
        var image = game.Add(new Image());
        var rest = game.Game.Clock.Pause();
        var tween = game.Begin(() => All(gameObject.Scale(2, 0.2), image.Fade(0.5f, 0.2)));
        game.Wait(1);
        Assert.Equal((Vector2.One, 0.5f), (gameObject.Scale, image.Opacity));
        rest.Dispose();
        game.Wait(1);
        Assert.True(tween.IsCompleted);
    }
}
