namespace Pawnhollow.Family;

/// <summary>Asks adults whether they like the game, and opens the rating page after a "yes".</summary>
public sealed class RateAppManager(Screens screens, PublisherPages pages, BackendSettings backend, Log log, IAnalytics analytics)
{
    /// <summary>Shows the rating dialog, acts on the answer and returns it.</summary>
    public async Task<RateAppDialogResult> RequestRateApp()
    {
        var answer = await screens.Ask(new RateAppDialog());
        if (answer == RateAppDialogResult.RatingRequested) await RequestInAppRateDialog();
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
