using Pawnhollow.Localisation;

namespace Pawnhollow.Framework;

/// <summary>
/// Lets a user who has waited for a while cancel an operation, by a button or by Escape. The button says what really happens: "Cancel" as
/// long as the operation can be undone, and "Don't wait" once it is committed.
/// </summary>
/// <param name="button">Button whose text changes.</param>
/// <param name="show">Shows or hides the button.</param>
/// <param name="isCommitted">Returns whether the operation can't be cancelled any more, or null if there is none.</param>
/// <param name="leave">Cancels the operation or stops waiting for it.</param>
public sealed class DelayedCancelButton(Button button, Action<bool> show, Func<bool?> isCommitted, Action leave)
{
    private bool? offered;

    /// <summary>
    /// Shows the button after <see cref="PendingOperation.Timeout"/> and keeps its text up to date. Runs until the calling routine is
    /// stopped.
    /// </summary>
    /// <param name="waited">Seconds that the user has already waited for an operation right before this one.</param>
    public async Task Offer(double waited)
    {
        Hide();
        await RealSeconds(Math.Max(PendingOperation.Timeout - waited, Sheet.SettleTime));
        while (true)
        {
            await Until(() => isCommitted() is not null);
            offered = isCommitted();
            button.Localized(offered == true ? "Pebblecap.DontWait" : "Pebblecap.Cancel");
            show(true);
            await Until(() => isCommitted() != offered);
            Hide();
            // A tap that was meant for the old text must not trigger the new one.
            await RealSeconds(Sheet.SettleTime);
        }
    }

    /// <summary>Hides the button. Until it is shown again, the user can't cancel.</summary>
    public void Hide()
    {
        offered = null;
        show(false);
    }

    /// <summary>
    /// Cancels the operation, or stops waiting for it. Call it on a click or on Escape. Does nothing if the button is hidden, or if the
    /// operation has been committed since its text was set.
    /// </summary>
    public void Cancel()
    {
        if (offered is null || offered != isCommitted()) return;
        Hide();
        leave();
    }
}
