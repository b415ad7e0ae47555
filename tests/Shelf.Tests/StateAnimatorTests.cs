/*
 * Plays named states on the different animators and checks the values they leave on groups,
 * cameras, transforms, polygons and images. Most tests start `Play` with `game.Begin`, let game
 * time pass with `Wait` or `Step`, and look at the object halfway and at the end; `SetState` is
 * the way to a state without animation. The times waited are chosen around the durations of the
 * states, so a changed duration needs changed waits too. `Dispose` fails a test that leaves an
 * error behind.
 */
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Tests;

public sealed class StateAnimatorTests : IDisposable
{
    private readonly TestGame game = new();

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    [Fact]
    public void AnimEventHandler_calls_each_registered_action_once()
    {
        var (handler, calls) = (new AnimEventHandler(), 0);
        game.Add(new GameObject("Piece", handler, new Animator(new AnimatorState("Jump",
            new Clip(0.2f) { Loop = 0, Events = [new(0.1f, nameof(handler.SendEvent), "stomp")] }))));
        // The clip sends `stomp` once, at 0.1 of its 0.2 seconds, and does not loop. Both actions
        // under that name run, which makes 2, and `land` is not sent.
        foreach (var name in new[] { "stomp", "stomp", "land" }) handler.RegisterEvent(name, () => calls++);
        game.Wait(1);
        Assert.Equal(2, calls);
    }

    [Fact]
    public void GroupAnimator_blocks_touches_as_soon_as_fade_out_starts()
    {
        // The name `visible` occurs twice. `SetState("visible")` below has to give opacity 1, not
        // 0.3, so the first entry counts.
        var animator = new GroupAnimator
        {
            { "visible", new(1) { Duration = 1 } }, { "invisible", new(0) { Duration = 1 } }, { "visible", new(0.3f) },
        };
        var group = game.Add(new Group().With(animator));
        using var stop = new CancellationTokenSource();
        var play = game.Begin(() => animator.Play("invisible", stop.Token));
        // No time has passed yet, so the group is still fully visible here, but it must already
        // refuse touches.
        Assert.False(group.Touchable);
        game.Wait(0.5);
        var half = group.Opacity;
        Assert.InRange(half, 0.3f, 0.7f);
        // Cancelling ends the task as a success, without an exception for the caller, and the
        // opacity stays where the fade had come to.
        stop.Cancel();
        game.Step(2);
        Assert.True(play.IsCompletedSuccessfully);
        Assert.Equal(half, group.Opacity);
        game.RunOnMainThread(() => animator.SetState("visible"));
        Assert.Equal((1, true), (group.Opacity, group.Touchable));
        // The capital letter makes this an unknown state: the task is complete at once and the
        // opacity stays 1.
        Assert.True(game.Begin(() => animator.Play("Visible")).IsCompletedSuccessfully);
        Assert.Equal(1, group.Opacity);
    }

    [Fact]
    public void Animator_state_can_have_custom_animation()
    {
        var own = new RecordingAnimation();
        // `Play` hands the state to `own`, which does not touch the camera, so its size stays 4.5.
        // `SetState` goes past the custom animation and sets 2 itself.
        var animator = new CameraAnimator { { "near", new(2), own } };
        var camera = new Camera();
        game.Add(new GameObject("Camera", camera, animator));
        game.RunToEnd(() => animator.Play("near"));
        Assert.Equal((2, 4.5f), (own.Played, camera.Size));
        game.RunOnMainThread(() => animator.SetState("near"));
        Assert.Equal(2, camera.Size);
    }

    [Fact]
    public void TransformAnimator_rotates_by_shorter_angle()
    {
        // From 350 to 10 the short way is 20 degrees, through 0. Halfway the angle is near 360 or
        // 0, and the IEEE remainder turns 359 into -1, so one range around 0 covers both sides.
        var turn = new TransformData(TransformType.LocalRotation, 10, 0.5);
        var move = new TransformData(TransformType.Position, new Vector2(3, 4), 0.2);
        var animator = new TransformAnimator
        {
            { "there", [turn, move, new(TransformType.AnchorMax, 1)] },
        };
        var gameObject = game.Add(new GameObject("Hand", animator) { Rotation = 350 });
        game.Add(new GameObject("Parent") { Position = new(1, 1) }).Add(gameObject);
        var play = game.Begin(() => animator.Play("there"));
        game.Wait(0.25);
        // The move takes 0.2 seconds and is over while the turn of 0.5 is still running, so the
        // two run side by side. The parent stands at (1, 1), which shows that `Position` means the
        // world position.
        Assert.Equal(new Vector2(3, 4), gameObject.WorldPosition);
        Assert.InRange(MathF.IEEERemainder(gameObject.Rotation, 360), -5, 5);
        game.Wait(0.3);
        Assert.True(play.IsCompletedSuccessfully);
        Assert.Equal(10, gameObject.Rotation);
        (gameObject.Parent!.Rotation, gameObject.WorldRotation) = (30, 90);
        // The world rotation contains that of the parent: 90 less 30 leaves 60.
        Assert.Equal(60, gameObject.Rotation);
    }

    [Fact]
    public void Scale_uses_separate_easing_for_each_axis()
    {
        var gameObject = game.Add(new GameObject("Jelly"));
        var play = game.Begin(() => gameObject.Scale(from: 0, to: 2, 1, Ease.Linear, Ease.QuadIn));
        game.Wait(0.5);
        // At half time the linear X axis is at 2 × 0.5 = 1, and the quadratic Y axis at 2 × 0.25 =
        // 0.5. The ranges leave more room above, for a frame more than the half second.
        Assert.InRange(gameObject.Scale.X, 0.95f, 1.1f);
        Assert.InRange(gameObject.Scale.Y, 0.45f, 0.6f);
        game.Wait(0.6);
        Assert.Equal((new Vector2(2, 2), true), (gameObject.Scale, play.IsCompletedSuccessfully));
    }

    [Fact]
    public void NestedAnimator_animates_anchors_and_polygon_points()
    {
        // With anchors at 0 and 1 and no size delta, the polygon fills its parent, whatever its
        // size of 100 by 100 was before.
        var move = new TransformAnimator
        {
            { "wide", [new(TransformType.AnchorMin, 0, 0.1), new(TransformType.AnchorMax, 1, 0.1), new(TransformType.SizeDelta, 0, 0.1)] },
        };
        // The state has four points and the polygon starts with three, so the animation must also
        // cope with a changed number of points.
        var corners = new PolygonAnimator { { "flat", 0.2, Ease.QuadIn, new(0, 0), new(1, 0), new(1, 0.5f), new(0, 0.5f) } };
        var polygon = new Polygon(new(0, 0), new(1, 0), new(0.5f, 1)).Sized(100, 100).With(move, corners);
        var canvas = game.Add(new Canvas { polygon });
        var both = new NestedAnimator { { "end", [new("wide", move), new("flat", corners)] } };
        canvas.GameObject.Add(both);
        game.RunToEnd(() => both.Play("end"));
        Assert.Equal(canvas.Size, polygon.Size);
        Assert.Equal([new(0, 0), new(1, 0), new(1, 0.5f), new(0, 0.5f)], polygon.NormalizedPoints);
        // The point (1, 0) is measured from the centre here: (1 - 0.5) × width and (0 - 0.5) ×
        // height.
        Assert.Equal(new Vector2(canvas.Width / 2, -canvas.Height / 2), polygon.AbsolutePoints()[1]);
    }

    [Fact]
    public void SpriteSheetAnimator_loops_until_next_state()
    {
        var red = new ImageData("interface/kit#panel", 0.1) { Colour = SKColors.Red };
        var animator = new SpriteSheetAnimator
        {
            { "blink", new(red, new ImageData("interface/kit#panel", 0.1)) }, { "once", new(red) { Looping = false } },
        };
        var image = game.Add(new Image().With(animator));
        game.RunOnMainThread(() => animator.SetState("blink"));
        var seen = new List<SKColor>();
        // Each picture lasts 0.1 seconds, as long as a step, so the six samples show three rounds
        // of the two pictures. A picture without a colour of its own gives a white tint.
        for (var i = 0; i < 6; i++)
        {
            seen.Add(image.Tint);
            game.Step(1, 0.1);
        }
        Assert.Equal([SKColors.Red, SKColors.White, SKColors.Red, SKColors.White, SKColors.Red, SKColors.White], seen);
        game.RunToEnd(() => animator.Play("once"));
        // A second is time for many pictures of `blink`. If the old loop were still running, the
        // tint would not stay red.
        game.Wait(1);
        Assert.Equal(SKColors.Red, image.Tint);
    }

    /// <summary>
    /// Keeps the size from the state it was given and finishes at once without changing the camera,
    /// so that any change of the camera must come from the animator.
    /// </summary>
    private sealed class RecordingAnimation : IStateAnimation<CameraState>
    {
        public float Played { get; private set; }

        public Task Play(CameraState state, CancellationToken token = default)
        {
            Played = state.Size;
            return Task.CompletedTask;
        }
    }
}
