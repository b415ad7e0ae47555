using Pawnhollow.Localisation;

namespace Pawnhollow.Framework;

/// <summary>
/// The way out for a user who has waited for a while, by a button or by Escape. What the button says is what happens: it cancels work that turns
/// back, and from work that does not any more one can only go away.
/// </summary>
/// <param name="button">Its words change.</param>
/// <param name="show">Shows or hides it.</param>
/// <param name="isCommitted">Whether the work goes on to its end in any case; null when there is nothing to leave.</param>
/// <param name="leave">Gives the work up.</param>
public sealed class DelayedCancelButton(Button button, Action<bool> show, Func<bool?> isCommitted, Action leave)
{
    private bool? offered;

    /// <summary>Offers it after a while, as long as the user waits.</summary>
    /// <param name="waited">How long he has waited for something else right before, in seconds.</param>
    public async Task Offer(double waited)
    {
        Hide();
        await RealSeconds(Math.Max(PendingOperation.Timeout - waited, Sheet.Settling));
        while (true)
        {
            await Until(() => isCommitted() is not null);
            offered = isCommitted();
            button.Localized(offered == true ? "Pebblecap.DontWait" : "Pebblecap.Cancel");
            show(true);
            await Until(() => isCommitted() != offered);
            Hide();
            // A touch that was meant for the one must not find the other.
            await RealSeconds(Sheet.Settling);
        }
    }

    /// <summary>It is not offered any more.</summary>
    public void Hide()
    {
        offered = null;
        show(false);
    }

    /// <summary>The user leaves, if that is offered.</summary>
    public void Leave()
    {
        if (offered is null || offered != isCommitted()) return;
        Hide();
        leave();
    }
}
