using System.Globalization;

namespace Pawnhollow.Family;

/// <summary>Asks grown-ups how they like the game. Who likes it sees the page for ratings; what others write goes to those who make it.</summary>
public sealed class RateAppManager(Screens screens, MakersPages pages, BackendSettings backend, IFeedbackMessageSender sender,
    FamilyLoginAccessController login, DeviceInfo device, AppInfo app, Routines routines, Log log, IAnalytics analytics)
{
    /// <summary>Ends when the parent has answered.</summary>
    public async Task<RateAppDialogResult> RequestRateApp()
    {
        var dialog = new RateAppDialog();
        var answer = await screens.Ask(dialog);
        if (answer == RateAppDialogResult.RatingRequested) await RequestInAppRateDialog();
        // The parent does not wait until the words have arrived.
        if (answer == RateAppDialogResult.FeedbackSubmitted) _ = routines.Run(() => SendUserFeedbackToFeedbackChannel(dialog.Words));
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

    private async Task SendUserFeedbackToFeedbackChannel(string words)
    {
        List<KeyValuePair<string, string>> told =
        [
            new("review", words),
            new("app", app.BundleId ?? ""),
            new("appVersion", app.Version ?? ""),
            new("os", device.OperatingSystem),
            new("deviceModel", device.Model),
            new("deviceName", device.Name),
            new("processorType", device.ProcessorType),
            new("systemMemorySize", device.SystemMemorySize.ToString(CultureInfo.InvariantCulture)),
            new("graphicsMemorySize", device.GraphicsMemorySize.ToString(CultureInfo.InvariantCulture)),
            new("graphicsDeviceName", device.GraphicsDeviceName),
            new("graphicsDeviceVendor", device.GraphicsDeviceVendor),
            new("graphicsDeviceVersion", device.GraphicsDeviceVersion),
            new("graphicsDeviceType", device.GraphicsDeviceType),
        ];
        if (login.CurrentUserId is { Length: > 0 } user) told.Add(new("TUserID", user));
        try
        {
            await sender.SendMessage(told, "review");
        }
        catch (WebRequestException exception)
        {
            log.Fail(exception, "What a parent has written did not arrive");
        }
    }
}
