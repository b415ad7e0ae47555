namespace Pawnhollow.Family;

/// <summary>
/// Asks adults whether they like the game. Opens the rating page after a "yes", and sends other feedback to the developers.
/// </summary>
public sealed class RateAppManager(Screens screens, PublisherPages pages, BackendSettings backend, ParentsWords words, Log log, IAnalytics analytics)
{
    /// <summary>Completes when the parent has answered.</summary>
    public async Task<RateAppDialogResult> RequestRateApp()
    {
        var dialog = new RateAppDialog();
        var answer = await screens.Ask(dialog);
        if (answer == RateAppDialogResult.RatingRequested) await RequestInAppRateDialog();
        // Sent in the background, so that the parent does not have to wait.
        if (answer == RateAppDialogResult.FeedbackSubmitted) words.Send(dialog.Words);
        return answer;
    }

    private async Task RequestInAppRateDialog()
    {
        var page = backend.Addresses.Pages.Ratings;
        if (page.Length > 0)
        {
            await pages.OpenForGrownUps(page);
            return;
        }
        analytics.LogEvent("Rate Dialog Error Requesting Review");
        log.Error("Nobody can rate the game: the addresses name no page for it.");
    }
}
