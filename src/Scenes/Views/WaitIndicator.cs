using Pawnhollow.Framework;
using Pawnhollow.Localisation;

namespace Pawnhollow.Scenes;

/// <summary>
/// Waiting indicator in front of all scenes, for calls to services. Appears at once, pauses the game, and blocks touches and Escape until
/// the work is done. After 5 s it offers a button: to cancel the work, or to stop waiting for it if it can no longer be cancelled.
/// </summary>
/// <example><code>
/// if (!await waiting.Run(operation => sync.Synchronize(child, operation))) return;           // cancelled: nothing has changed
/// await waiting.Run(async operation => group = await groups.GetGroupInfo(id, operation));    // rethrows exceptions
/// </code></example>
public sealed class WaitIndicator
{
    /// <summary>Canvas order: in front of everything in a scene, but behind transition screens.</summary>
    private const int CanvasOrder = 900;

    /// <summary>
    /// After a wait of up to this duration, in seconds, the indicator disappears at once. After a longer one it stays for at least
    /// <see cref="MinimumTime"/>, because a short flash would confuse.
    /// </summary>
    private const double BriefTime = 0.35;
    private const double MinimumTime = 1;

    /// <summary>Waits with a shorter break between them count as one for the cancel button, in seconds.</summary>
    private const double MaxBreak = 0.5;

    /// <summary>Minimum opacity of the dim layer while the indicator is shown, because invisible elements receive no touches.</summary>
    private const float MinimumOpacity = 0.05f;

    private readonly Screens screens;
    private readonly Clock clock;
    private readonly DimLayer cover;
    private readonly Label message = new(fontSize: 30);

    /// <summary>Background for the message and the button, so that they stay readable in front of the scene.</summary>
    private readonly Column panel = new(14, "Paper") { new Image("paper") { Solid = true, IsFree = true }.Fill() };

    private readonly DelayedCancelButton delayedCancelButton;
    private IDisposable? gamePause;
    private Routine? timeout;

    /// <summary>Start of the current wait, or of the first of several in a row.</summary>
    private double waitStart;
    private double hiddenAt = double.NegativeInfinity;
    private bool wasCancelled;

    public WaitIndicator(Game game, Screens screens)
    {
        (this.screens, clock) = (screens, game.Clock);
        View = new SpinnerView { InvisibleOnStart = true };
        // Set the state now, because the first wait may begin before the view has started.
        View.SetVisible(false);
        View.VisibleChanged += _ => OnVisibleChanged();
        var leaveButton = new Button("answer-word", text: "", clicked: Leave, name: "give up").Sized(280, 78);
        delayedCancelButton = new DelayedCancelButton(leaveButton, isOffered => Show(leaveButton, isOffered), FindCommitState, Cancel);
        cover = new DimLayer().Faded(0).With(View, new GroupViewAnimator { Duration = 0.2 }, new KeyHandler(Key.Escape, Leave)).Holding(
            new PrimaryButton(ring: 168, name: "wait") { IsWaiting = true }.At(Anchor.Middle),
            new Group("Below").Sized(640, 200).At(Anchor.Middle, 0, -234).Holding(panel.Padded(28, 20).Holding(message, leaveButton).At(Anchor.Top)));
        panel.SizeChanged += panel.Rearrange;
        leaveButton.GameObject.Active = message.GameObject.Active = panel.GameObject.Active = false;
        game.Scenes.PersistentScene.Add(new Canvas("Wait", CanvasOrder) { cover }.GameObject);
    }

    /// <summary>
    /// The view that shows the indicator. Its <see cref="SpinnerView.Sources"/> are the operations that the user is waiting for.
    /// </summary>
    public SpinnerView View { get; }

    /// <summary>
    /// Shows the indicator while <paramref name="work"/> runs. Returns true if it was completed, and false if the user stopped waiting:
    /// then it is cancelled, or continues in the background if it is committed. Rethrows its exception. Stopping the calling routine has
    /// the same effect as the cancel button.
    /// </summary>
    public async Task<bool> Run(Func<PendingOperation, Task> work)
    {
        using var pendingOperation = screens.Begin(work);
        return await Run(pendingOperation);
    }

    /// <summary>Shows the indicator for an operation that has already started.</summary>
    public async Task<bool> Run(PendingOperation pendingOperation)
    {
        if (!pendingOperation.IsRunning)
        {
            // The operation ended before the indicator appeared. Hide its message, or the next operation would show it.
            if (!View.Visible) Show(message, false);
            return await pendingOperation.Ended();
        }
        var start = clock.RealTime;
        View.SetVisible(true, pendingOperation, pendingOperation.StopWaiting);
        try
        {
            await Until(() => !pendingOperation.IsRunning || pendingOperation.IsAbandoned);
            var shown = clock.RealTime - start;
            if (!pendingOperation.IsAbandoned && shown is > BriefTime and < MinimumTime) await RealSeconds(MinimumTime - shown);
            return await pendingOperation.Ended();
        }
        finally
        {
            View.SetVisible(false, pendingOperation);
        }
    }

    /// <summary>
    /// Like <see cref="Run(Func{PendingOperation, Task})"/>, for work that can't be cancelled. The user can only stop waiting for it.
    /// </summary>
    public Task<bool> RunToEnd(Func<Task> work) => Run(pendingOperation =>
    {
        pendingOperation.Commit();
        return work();
    });

    /// <summary>Shows a message below the indicator, such as the progress, until the indicator disappears.</summary>
    /// <param name="text">Text key of the message.</param>
    /// <param name="arguments">Values for the placeholders "{0}", "{1}" and so on.</param>
    public void ShowMessage(string text, params object[] arguments)
    {
        Show(message, true);
        message.Localized(text, arguments);
    }

    private void Show(Element element, bool isVisible)
    {
        element.GameObject.Active = isVisible;
        panel.GameObject.Active = panel.Elements.Any(one => !one.IsFree && one.GameObject.Active);
    }

    private void Leave() => delayedCancelButton.Cancel();

    private void Cancel()
    {
        wasCancelled = true;
        View.Cancel();
    }

    private bool? FindCommitState() => View.CanCancel ? View.Sources.OfType<PendingOperation>().Any(pendingOperation => pendingOperation.IsCommitted) : null;

    private void OnVisibleChanged()
    {
        gamePause?.Dispose();
        timeout?.Stop();
        delayedCancelButton.Hide();
        gamePause = null;
        screens.CoveredOrder = View.Visible ? CanvasOrder : 0;
        if (!View.Visible)
        {
            // Hide the message now: the next operation may set its own before the indicator appears.
            Show(message, false);
            hiddenAt = clock.RealTime;
            return;
        }
        if (wasCancelled || clock.RealTime - hiddenAt > MaxBreak) waitStart = clock.RealTime;
        wasCancelled = false;
        gamePause = clock.Pause();
        cover.Opacity = Math.Max(cover.Opacity, MinimumOpacity);
        timeout = View.Run(() => delayedCancelButton.Offer(clock.RealTime - waitStart));
    }
}
