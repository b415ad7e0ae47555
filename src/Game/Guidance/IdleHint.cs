using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Shows the hint hand after some time without touches, or sooner after repeated touches on the same spot. The hand moves to the next
/// useful touch, taps and disappears. Any touch hides it.
/// </summary>
/// <param name="hand">The hand.</param>
/// <param name="find">Returns the world position to point at, or null.</param>
public sealed class IdleHint(TutoHand hand, Func<Vector2?> find) : Component
{
    private const double FadeInTime = 0.4;
    private const double GlideTime = 0.6;
    private const double BetweenTaps = 0.25;
    private const double FadeOutTime = 0.3;

    /// <summary>After this many touches on the same spot, the hint comes after <see cref="ShortIdleTimeout"/>.</summary>
    private const int RepeatedTouches = 3;

    /// <summary>Idle time before the hint after repeated touches, in seconds.</summary>
    private const double ShortIdleTimeout = 2;

    /// <summary>Maximum distance between touches on the same spot, in units.</summary>
    private const float SameSpotRadius = 0.6f;

    /// <summary>Idle time before the hint, in seconds.</summary>
    private const double IdleTimeout = 8;

    /// <summary>Pause between two hints, in seconds.</summary>
    private const double Pause = 4;

    private double lastTouchTime;
    private Vector2 lastTouchPosition;
    private int touchCount;
    private bool isSuspended;

    /// <summary>Tutorials that use the same hand. While one is explaining something, there are no hints.</summary>
    public TutorialManager? Tutorials { get; init; }

    /// <summary>Whether the hand is visible.</summary>
    public bool IsPointing { get; private set; }

    protected override void OnEnabled() => Restart();

    protected override void OnDisabled() => Stop();

    protected override void Update()
    {
        if (Tutorials is { IsExplaining: true })
        {
            // The tutorial uses the hand now.
            if (!isSuspended) StopRoutines();
            (isSuspended, IsPointing) = (true, false);
            return;
        }
        // A touch that lasts counts only while it drags something. The thumb of a child who holds the tablet may rest on the screen.
        if (!isSuspended && Game.Input.TouchesBegan == 0 && Game.Input.Touches.All(touch => touch.Dragged is null)) return;
        // A short tap has already ended in this frame, so it is not in Touches any more.
        if (Game.Input.TouchesBegan > 0 && Game.Input.LastPress is { } point) CountTouch(Game.Display.Camera?.ToWorld(point) ?? default);
        hand.Reset();
        Restart();
    }

    private void CountTouch(Vector2 point)
    {
        touchCount = Vector2.Distance(point, lastTouchPosition) < SameSpotRadius ? touchCount + 1 : 1;
        lastTouchPosition = point;
    }

    private void Restart()
    {
        Stop();
        isSuspended = false;
        lastTouchTime = GameObject.Time;
        _ = Run(ShowHints);
    }

    private void Stop()
    {
        StopRoutines();
        hand.Hide();
        IsPointing = false;
    }

    private async Task ShowHints()
    {
        var timeout = touchCount < RepeatedTouches ? IdleTimeout : ShortIdleTimeout;
        await Until(() => GameObject.Time - lastTouchTime >= timeout);
        while (true)
        {
            if (find() is { } target)
            {
                IsPointing = true;
                var (from, to) = hand.Aim(target);
                hand.GameObject.WorldPosition = from;
                await hand.Show(true, FadeInTime);
                await hand.GameObject.MoveInWorld(to, GlideTime, Ease.QuadInOut);
                for (var taps = 0; taps < 2; taps++)
                {
                    await hand.Click();
                    await Seconds(BetweenTaps);
                }
                await hand.Show(false, FadeOutTime);
                IsPointing = false;
            }
            await Seconds(Pause);
        }
    }
}
