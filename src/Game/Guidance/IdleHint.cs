using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Brings the hand when a child has touched nothing for a while, and sooner when it has touched one place again and again: it glides to
/// what could be touched next, taps there and leaves. A touch sends it away at once. During a lesson it rests.
/// </summary>
/// <param name="hand">The hand itself.</param>
/// <param name="find">Where in the world something is to be touched, if anywhere.</param>
public sealed class IdleHint(TutoHand hand, Func<Vector2?> find) : Component
{
    private const double FadeInTime = 0.4;
    private const double GlideTime = 0.6;
    private const double BetweenTaps = 0.25;
    private const double FadeOutTime = 0.3;

    /// <summary>Who touches one place so often without getting on needs help, and soon.</summary>
    private const int TouchesInVain = 3;

    /// <summary>In seconds, for a child who touches in vain.</summary>
    private const double ShortIdleTimeout = 2;

    /// <summary>So near to each other two touches mean the same place, in units.</summary>
    private const float SamePlace = 0.6f;

    [Inject(Optional = true)] private readonly TutorialManager? tutorials = null;

    private double touched;
    private Vector2 place;
    private int touchesThere;
    private bool isResting;

    /// <summary>Seconds without a touch after which it comes.</summary>
    public double IdleTimeout { get; init; } = 8;

    /// <summary>From one time to the next.</summary>
    public double Pause { get; init; } = 4;

    /// <summary>Whether it is seen now.</summary>
    public bool IsPointing { get; private set; }

    protected override void OnEnabled()
    {
        hand.Hide();
        Begin();
    }

    protected override void Update()
    {
        if (tutorials is { CurrentTuto: not null })
        {
            // The hand belongs to the lesson now.
            if (!isResting) StopRoutines();
            (isResting, IsPointing) = (true, false);
            return;
        }
        if (!isResting && Game.Input.TouchesBegan == 0 && !Game.Input.Touches.Any()) return;
        isResting = false;
        if (Game.Input.TouchesBegan > 0 && Game.Input.Touches.FirstOrDefault() is { } touch) Count(touch.WorldPosition);
        StopRoutines();
        hand.Reset();
        _ = hand.Show(false, 0.1);
        Begin();
    }

    private void Count(Vector2 point)
    {
        touchesThere = Vector2.Distance(point, place) < SamePlace ? touchesThere + 1 : 1;
        place = point;
    }

    private void Begin()
    {
        touched = Game.Clock.Time;
        IsPointing = false;
        _ = Run(Help);
    }

    private async Task Help()
    {
        var patience = touchesThere < TouchesInVain ? IdleTimeout : ShortIdleTimeout;
        await Until(() => Game.Clock.Time - touched >= patience);
        while (true)
        {
            if (find() is { } target)
            {
                IsPointing = true;
                var (from, to) = hand.Aim(target);
                hand.GameObject.WorldPosition = from;
                await hand.Show(true, FadeInTime);
                await hand.MoveTo(to, GlideTime, Ease.QuadInOut);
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
