namespace Pawnhollow.Family;

/// <summary>Asks grown-ups how they like the game. Who likes it sees the page for ratings; what others write goes to those who make it.</summary>
public sealed class RateAppManager(Screens screens, PublisherPages pages, BackendSettings backend, ParentsWords words, Log log, IAnalytics analytics)
{
    /// <summary>Ends when the parent has answered.</summary>
    public async Task<RateAppDialogResult> RequestRateApp()
    {
        var dialog = new RateAppDialog();
        var answer = await screens.Ask(dialog);
        if (answer == RateAppDialogResult.RatingRequested) await RequestInAppRateDialog();
        // The parent does not wait until the words have arrived.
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
