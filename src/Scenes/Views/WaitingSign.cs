using Pawnhollow.Framework;
using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow.Scenes;

/// <summary>
/// A bud under tracing paper, over all scenes: something takes its time. It is there as soon as something was touched that asks a service, and
/// takes all touches and Escape until that is done. The game rests meanwhile. A user who has waited for five seconds can cancel it, or leave it
/// alone when it can't turn back.
/// </summary>
/// <example><code>
/// if (!await waiting.For(attempt => sync.Synchronize(child, attempt))) return;      // given up: nothing has changed
/// await waiting.For(async attempt => code = await groups.GetCode(attempt));         // a failure comes here, as always
/// </code></example>
public sealed class WaitingSign
{
    /// <summary>The order of its canvas: before all that a scene shows, but behind the covers between two scenes.</summary>
    private const int InFront = 900;

    /// <summary>
    /// A wait that takes longer than the first is shown for at least the second, in seconds: nobody understands a sign that only flashes
    /// up.
    /// </summary>
    private const double HardlySeen = 0.35;
    private const double ShortestTime = 1;

    /// <summary>Two waits with less between them are one for the user, in seconds.</summary>
    private const double Pause = 0.5;

    /// <summary>The least opacity of the veil while the sign is there, since elements that can't be seen take no touches.</summary>
    private const float JustSeen = 0.05f;

    private readonly Screens screens;
    private readonly Clock clock;
    private readonly Veil cover;
    private readonly Label words = new(fontSize: 30);

    /// <summary>Below the bud, so that what lies behind does not mix with the words and the button.</summary>
    private readonly Column paper = new(14, "Paper") { new Image("paper") { Solid = true, IsFree = true }.Fill() };

    private readonly WayOut wayOut;
    private IDisposable? rest;
    private Routine? patience;

    /// <summary>When the user began to wait, for one thing or for several in a row.</summary>
    private double since;
    private double goneAt = double.NegativeInfinity;
    private bool isLeft;

    public WaitingSign(Game game, Screens screens)
    {
        (this.screens, clock) = (screens, game.Clock);
        View = new SpinnerView { InvisibleOnStart = true };
        // The first who waits may come before the view has started.
        View.SetVisible(false);
        View.VisibleChanged += _ => Change();
        var leave = new Button("answer-word", text: "", clicked: Leave, name: "give up").Sized(280, 78);
        wayOut = new WayOut(leave, isOffered => Show(leave, isOffered), FindWhetherCommitted, GiveUp);
        cover = new Veil().Faded(0).With(View, new GroupViewAnimator { Duration = 0.2 }, new KeyTaker(Key.Escape, Leave)).Holding(
            new Flower(ring: 168, name: "wait") { IsWaiting = true }.At(Anchor.Middle),
            new Group("Below").Sized(640, 200).At(Anchor.Middle, 0, -234).Holding(paper.Padded(28, 20).Holding(words, leave).At(Anchor.Top)));
        paper.SizeChanged += paper.Rearrange;
        leave.Thing.Active = words.Thing.Active = paper.Thing.Active = false;
        game.Scenes.Home.Add(new Canvas("Wait", InFront) { cover }.Thing);
    }

    /// <summary>Whether it is there, and for whom.</summary>
    public SpinnerView View { get; }

    /// <summary>
    /// Shows at once that something takes its time, and ends with it: true when it was done, false when it was given up. Then it turns back, or
    /// goes on behind the game when it is committed. It is given up too when the one who waits is stopped. A failure is passed on.
    /// </summary>
    public async Task<bool> For(Func<Attempt, Task> work)
    {
        using var attempt = screens.Begin(work);
        return await For(attempt);
    }

    /// <summary>The same for work that has begun before.</summary>
    public async Task<bool> For(Attempt attempt)
    {
        if (!attempt.IsRunning)
        {
            // Whoever comes next has other words.
            if (!View.Visible) Show(words, false);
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

    /// <summary>
    /// Like <see cref="For(Func{Attempt, Task})"/>, for work that goes on to its end in any case. A user who does not wait for it goes on without.
    /// </summary>
    public Task<bool> Accompany(Func<Task> work) => For(attempt =>
    {
        attempt.Commit();
        return work();
    });

    /// <summary>Says below the bud how far it is, until the sign goes.</summary>
    /// <param name="text">The key of the words.</param>
    /// <param name="arguments">Take the places of "{0}", "{1}" and so on in them.</param>
    public void Say(string text, params object[] arguments)
    {
        Show(words, true);
        words.Says(text, arguments);
    }

    private void Show(Element element, bool isThere)
    {
        element.Thing.Active = isThere;
        paper.Thing.Active = paper.Elements.Any(one => !one.IsFree && one.Thing.Active);
    }

    private void Leave() => wayOut.Leave();

    private void GiveUp()
    {
        isLeft = true;
        View.GiveUp();
    }

    private bool? FindWhetherCommitted() => View.CanBeGivenUp ? View.Sources.OfType<Attempt>().Any(attempt => attempt.IsCommitted) : null;

    private void Change()
    {
        rest?.Dispose();
        patience?.Stop();
        wayOut.Hide();
        rest = null;
        screens.Behind = View.Visible ? InFront : 0;
        if (!View.Visible)
        {
            // What comes next may have words before its sign is there.
            Show(words, false);
            goneAt = clock.RealTime;
            return;
        }
        if (isLeft || clock.RealTime - goneAt > Pause) since = clock.RealTime;
        isLeft = false;
        rest = clock.Rest();
        cover.Opacity = Math.Max(cover.Opacity, JustSeen);
        patience = View.Run(() => wayOut.Offer(clock.RealTime - since));
    }
}
