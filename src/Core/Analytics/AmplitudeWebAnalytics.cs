using System.Globalization;

namespace Pawnhollow.Core;

/// <summary>Collects analytics events and uploads them in batches. Unsent events are stored for the next start.</summary>
public sealed class AmplitudeWebAnalytics(
    AmplitudeWebUnsentEventStorer unsentEventStorer, AmplitudeWebService webService, AmplitudeWebSettings settings,
    AppInfo app, DeviceInfo device, Game game, Log log, RoutineScope routineScope) : IAnalytics, IDisposable
{
    private const int EventsBeforeFirstUpload = 5;

    private readonly CappedQueue<AmplitudeEvent> events = new(settings.MaxUnsentEventStorage);
    private AmplitudeUserState userState = new();
    private bool isRestored;
    private bool hasUploaded;
    private int eventsSinceUpload;
    private bool isUploading;
    private bool hasMoreToUpload;

    /// <summary>
    /// Sets the properties of app and device, and uploads the unsent events of the last session after the first frame. Does not use
    /// `apiKey`: uploads take the key from the settings, since test environments replace it there.
    /// </summary>
    public void Initialize(string apiKey, string appName)
    {
        userState = userState with
        {
            GeneralUserProperties = userState.GeneralUserProperties with
            {
                DeviceId = StableHash($"{device.Model} {device.OperatingSystem}").ToString(CultureInfo.InvariantCulture),
                Platform = app.PlatformName,
                OsName = device.OperatingSystem,
                Country = RegionInfo.CurrentRegion.NativeName,
                Language = CultureInfo.CurrentUICulture.EnglishName,
                DeviceModel = device.Model,
            },
        };
        SetUserProperty("app_name", appName);
        SetUserProperty("app_version", app.Version ?? "");
        SetUserProperty("app_identifier", app.BundleId ?? "");
        SetUserProperty("app_installer_name", "");
        SetUserProperty("app_install_mode", "Unknown");
        SetUserProperty("app_genuine", true);
        SetUserProperty("app_bundle_id", app.BundleId ?? "");
        SetUserProperty("app_full_version", app.FullVersion ?? "");
        SetUserProperty("app_is_debug_build", app.BuildEnv.IsDevelopment);
        _ = routineScope.Run(async () =>
        {
            // All installers have run by then: the storages are loaded, and the key is final.
            await Frame();
            if (Restore()) Upload();
            else UploadIfDue();
        });
    }

    public void LogEvent(string eventName) => LogEvent(eventName, new Dictionary<string, object>());

    public void LogEvent(string eventName, IReadOnlyDictionary<string, object> properties)
    {
        var plain = properties.ToDictionary(property => property.Key, property => PropertyText.ToSupportedValue(property.Value));
        events.Enqueue(new AmplitudeEvent(eventName, plain, userState, game.Calendar.UnixMilliseconds));
        eventsSinceUpload++;
        if (!isRestored) return;
        unsentEventStorer.Save(events);
        UploadIfDue();
    }

    public void SetUserProperty(string propertyName, string value) => Set(propertyName, value);

    public void SetUserProperty(string propertyName, int value) => Set(propertyName, value);

    public void SetUserProperty(string propertyName, bool value) => Set(propertyName, value);

    public void SetUserId(string userId) =>
        userState = userState with { GeneralUserProperties = userState.GeneralUserProperties with { UserId = userId } };

    public void Dispose()
    {
        Restore();
        unsentEventStorer.Save(events);
    }

    private void Set(string name, object value) => userState = userState.With(name, value);

    /// <summary>
    /// Puts the unsent events of the last session before those that were logged since. Returns whether there were any. Call it only after
    /// the storages are loaded: before that they are empty, and saving would overwrite the stored events.
    /// </summary>
    private bool Restore()
    {
        if (isRestored) return false;
        isRestored = true;
        var logged = events.ToArray();
        var unsent = unsentEventStorer.GetUnsentEvents();
        events.Remove(logged);
        events.AddRange([.. unsent.OrderBy(stored => stored.Time), .. logged]);
        unsentEventStorer.Save(events);
        return unsent.Count > 0;
    }

    private void UploadIfDue()
    {
        var enough = hasUploaded ? settings.MinEventPerBatch : Math.Min(settings.MinEventPerBatch, EventsBeforeFirstUpload);
        if (eventsSinceUpload < enough) return;
        eventsSinceUpload = 0;
        hasUploaded = true;
        Upload();
    }

    /// <summary>
    /// Uploads one batch of the oldest events; the others wait for the next upload, as do events that fail. A batch that is under way when
    /// the game ends is finished first, so that no event is sent twice.
    /// </summary>
    private void Upload()
    {
        hasMoreToUpload = true;
        if (isUploading || !settings.CanSend || routineScope.HasEnded) return;
        game.FinishBeforeExit(routineScope.Run(async () =>
        {
            isUploading = true;
            try
            {
                while (hasMoreToUpload && events.Count > 0) await UploadOne();
            }
            catch (WebRequestException exception)
            {
                log.Info($"Uploading analytics events failed; they are kept for the next upload: {exception.StatusCode} {exception.Message}");
            }
            finally
            {
                isUploading = false;
            }
        }));
    }

    private async Task UploadOne()
    {
        hasMoreToUpload = false;
        var batch = events.Take(settings.MaxEventPerBatch).ToArray();
        await webService.PostAnalytics(batch);
        events.Remove(batch);
        unsentEventStorer.Save(events);
    }

    /// <summary>Returns a hash that is the same in every run, unlike that of .NET.</summary>
    private static int StableHash(string text) =>
        text.Aggregate(unchecked((int)2166136261), (hash, sign) => unchecked((hash ^ sign) * 16777619));
}
