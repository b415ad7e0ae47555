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
public sealed class WaitIndicator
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
    private readonly DimLayer cover;
    private readonly Label words = new(fontSize: 30);

    /// <summary>Below the bud, so that what lies behind does not mix with the words and the button.</summary>
    private readonly Column paper = new(14, "Paper") { new Image("paper") { Solid = true, IsFree = true }.Fill() };

    private readonly DelayedCancelButton delayedCancelButton;
    private IDisposable? rest;
    private Routine? timeout;

    /// <summary>When the user began to wait, for one thing or for several in a row.</summary>
    private double since;
    private double goneAt = double.NegativeInfinity;
    private bool isLeft;

    public WaitIndicator(Game game, Screens screens)
    {
        (this.screens, clock) = (screens, game.Clock);
        View = new SpinnerView { InvisibleOnStart = true };
        // The first who waits may come before the view has started.
        View.SetVisible(false);
        View.VisibleChanged += _ => Change();
        var leave = new Button("answer-word", text: "", clicked: Leave, name: "give up").Sized(280, 78);
        delayedCancelButton = new DelayedCancelButton(leave, isOffered => Show(leave, isOffered), FindWhetherCommitted, GiveUp);
        cover = new DimLayer().Faded(0).With(View, new GroupViewAnimator { Duration = 0.2 }, new KeyHandler(Key.Escape, Leave)).Holding(
            new PrimaryButton(ring: 168, name: "wait") { IsWaiting = true }.At(Anchor.Middle),
            new Group("Below").Sized(640, 200).At(Anchor.Middle, 0, -234).Holding(paper.Padded(28, 20).Holding(words, leave).At(Anchor.Top)));
        paper.SizeChanged += paper.Rearrange;
        leave.GameObject.Active = words.GameObject.Active = paper.GameObject.Active = false;
        game.Scenes.PersistentScene.Add(new Canvas("Wait", InFront) { cover }.GameObject);
    }

    /// <summary>Whether it is there, and for whom.</summary>
    public SpinnerView View { get; }

    /// <summary>
    /// Shows at once that something takes its time, and ends with it: true when it was done, false when it was given up. Then it turns back, or
    /// goes on behind the game when it is committed. It is given up too when the one who waits is stopped. A failure is passed on.
    /// </summary>
    public async Task<bool> Run(Func<PendingOperation, Task> work)
    {
        using var pendingOperation = screens.Begin(work);
        return await Run(pendingOperation);
    }

    /// <summary>The same for work that has begun before.</summary>
    public async Task<bool> Run(PendingOperation pendingOperation)
    {
        if (!pendingOperation.IsRunning)
        {
            // Whoever comes next has other words.
            if (!View.Visible) Show(words, false);
            return await pendingOperation.Ended();
        }
        var start = clock.RealTime;
        View.SetVisible(true, pendingOperation, pendingOperation.StopWaiting);
        try
        {
            await Until(() => !pendingOperation.IsRunning || pendingOperation.IsAbandoned);
            var shown = clock.RealTime - start;
            if (!pendingOperation.IsAbandoned && shown is > HardlySeen and < ShortestTime) await RealSeconds(ShortestTime - shown);
            return await pendingOperation.Ended();
        }
        finally
        {
            View.SetVisible(false, pendingOperation);
        }
    }

    /// <summary>
    /// Like <see cref="Run(Func{PendingOperation, Task})"/>, for work that goes on to its end in any case. A user who does not wait for it goes on without.
    /// </summary>
    public Task<bool> RunToEnd(Func<Task> work) => Run(pendingOperation =>
    {
        pendingOperation.Commit();
        return work();
    });

    /// <summary>Says below the bud how far it is, until the sign goes.</summary>
    /// <param name="text">The key of the words.</param>
    /// <param name="arguments">Take the places of "{0}", "{1}" and so on in them.</param>
    public void ShowMessage(string text, params object[] arguments)
    {
        Show(words, true);
        words.Localized(text, arguments);
    }

    private void Show(Element element, bool isThere)
    {
        element.GameObject.Active = isThere;
        paper.GameObject.Active = paper.Elements.Any(one => !one.IsFree && one.GameObject.Active);
    }

    private void Leave() => delayedCancelButton.Leave();

    private void GiveUp()
    {
        isLeft = true;
        View.GiveUp();
    }

    private bool? FindWhetherCommitted() => View.CanBeGivenUp ? View.Sources.OfType<PendingOperation>().Any(pendingOperation => pendingOperation.IsCommitted) : null;

    private void Change()
    {
        rest?.Dispose();
        timeout?.Stop();
        delayedCancelButton.Hide();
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
        rest = clock.Pause();
        cover.Opacity = Math.Max(cover.Opacity, JustSeen);
        timeout = View.Run(() => delayedCancelButton.Offer(clock.RealTime - since));
    }
}
