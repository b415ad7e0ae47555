using Pawnhollow.Framework;
using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow.Scenes;

/// <summary>
/// A bud under tracing paper, over all scenes: something takes its time. It is there as soon as something was touched that asks a service, and
/// takes all touches and Escape until that is done. The game rests meanwhile. Who has waited for five seconds can give up.
/// </summary>
/// <example><code>
/// if (!await waiting.For(token => sync.Synchronize(child, token))) return;      // given up: nothing has changed
/// await waiting.For(async token => code = await groups.GetCode(token));         // a failure comes here, as always
/// </code></example>
public sealed class WaitingSign
{
    /// <summary>Before all that a scene shows, but behind the covers between two scenes.</summary>
    private const int InFront = 900;

    /// <summary>What takes longer than the first is shown for as long as the second, in seconds: nobody understands a sign that only flashes up.</summary>
    private const double HardlySeen = 0.35;
    private const double ShortestTime = 1;

    /// <summary>Elements that can't be seen take no touches.</summary>
    private const float JustSeen = 0.05f;

    private readonly Screens screens;
    private readonly Clock clock;
    private readonly Veil cover;
    private readonly Label words = new(fontSize: 30) { SmallestSize = 18 };
    private readonly Button cancel;
    private IDisposable? rest;
    private Routine? patience;

    public WaitingSign(Game game, Screens screens)
    {
        (this.screens, clock) = (screens, game.Clock);
        View = new SpinnerView { InvisibleOnStart = true };
        // The first who waits may come before the view has started.
        View.SetVisible(false);
        View.VisibleChanged += _ => Change();
        cancel = new Button("answer-word", text: "", clicked: GiveUp, name: "give up").Says("Pebblecap.Cancel").Sized(240, 78);
        cover = new Veil().Faded(0).With(View, new GroupViewAnimator { Duration = 0.2 }, new KeyTaker(Key.Escape, GiveUp)).Holding(
            new Flower(ring: 168, name: "wait") { IsWaiting = true }.At(Anchor.Middle),
            words.Sized(640, 44).At(Anchor.Middle, 0, -156), cancel.At(Anchor.Middle, 0, -236));
        cancel.Thing.Active = words.Thing.Active = false;
        game.Scenes.Home.Add(new Canvas("Wait", InFront) { cover }.Thing);
    }

    /// <summary>Whether it is there, and for whom.</summary>
    public SpinnerView View { get; }

    /// <summary>
    /// Shows at once that something takes its time, and ends with it: true when it was done, false when it was given up. Then its token is
    /// cancelled, and it turns back, or it goes on behind the game where it is too late for that. It is given up too when the one who waits is
    /// stopped. A failure is passed on.
    /// </summary>
    public async Task<bool> For(Func<CancellationToken, Task> work)
    {
        using var attempt = screens.Begin(work);
        if (!attempt.IsRunning)
        {
            // Whoever comes next has other words.
            if (!View.Visible) words.Thing.Active = false;
            return await attempt.Ended();
        }
        var start = clock.RealTime;
        View.SetVisible(true, attempt, attempt.GiveUp);
        try
        {
            await Until(() => !attempt.IsRunning || attempt.IsGivenUp);
            var shown = clock.RealTime - start;
            if (!attempt.IsGivenUp && shown is > HardlySeen and < ShortestTime) await RealSeconds(ShortestTime - shown);
            return await attempt.Ended();
        }
        finally
        {
            View.SetVisible(false, attempt);
        }
    }

    /// <summary>Says below the bud how far it is, until the sign goes.</summary>
    /// <param name="text">The key of the words.</param>
    /// <param name="arguments">Take the places of "{0}", "{1}" and so on in them.</param>
    public void Say(string text, params object[] arguments)
    {
        words.Thing.Active = true;
        words.Says(text, arguments);
    }

    private void GiveUp()
    {
        if (!cancel.Thing.Active) return;
        cancel.Thing.Active = false;
        View.GiveUp();
    }

    private void Change()
    {
        rest?.Dispose();
        patience?.Stop();
        cancel.Thing.Active = false;
        rest = null;
        screens.Behind = View.Visible ? InFront : 0;
        if (!View.Visible)
        {
            // What comes next may have words before its sign is there.
            words.Thing.Active = false;
            return;
        }
        rest = clock.Rest();
        cover.Opacity = Math.Max(cover.Opacity, JustSeen);
        patience = View.Run(async () =>
        {
            await RealSeconds(Attempt.Patience);
            await Until(() => View.CanBeGivenUp);
            cancel.Thing.Active = true;
        });
    }
}
