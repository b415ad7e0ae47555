namespace Pawnhollow.Family;

/// <summary>
/// Asks adults whether they like the game. Opens the rating page after a "yes", and sends other feedback to the developers.
/// </summary>
public sealed class RateAppManager(Screens screens, PublisherPages pages, BackendSettings backend, FeedbackOutbox outbox, Log log, IAnalytics analytics)
{
    /// <summary>Shows the rating dialog, acts on the answer and returns it.</summary>
    public async Task<RateAppDialogResult> RequestRateApp()
    {
        var dialog = new RateAppDialog();
        var answer = await screens.Ask(dialog);
        if (answer == RateAppDialogResult.RatingRequested) await RequestInAppRateDialog();
        // Sent in the background, so that the parent does not have to wait.
        if (answer == RateAppDialogResult.FeedbackSubmitted) outbox.Send(dialog.Words);
        return answer;
    }

    private async Task RequestInAppRateDialog()
    {
        var page = backend.Addresses.Pages.Ratings;
        if (page.Length > 0)
        {
            await pages.OpenForAdults(page);
            return;
        }
        analytics.LogEvent("Rate Dialog Error Requesting Review");
        log.Error("The rating page could not be opened: the settings file has no address for it.");
    }
}
