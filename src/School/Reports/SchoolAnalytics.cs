/*
 * Turns events of the login, the profiles, the scenes, the language and the problem report into
 * analytics calls. Start hooks one handler to each source and then reports a user who is already
 * signed in; Dispose unhooks the same handlers. Profile events go through LogProfileEvent, which
 * attaches only the id, after a user property has been updated.
 */
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Sends analytics events of the school version. They contain the ids of profiles, never names.</summary>
public sealed class SchoolAnalytics(IAnalytics analytics, ILoginAccessController login, UserTypeManager userTypes, IProfileManager children,
    SceneList scenes, ProblemReport report, SchoolLanguage language, AccessibilityManager accessibility, SchoolSettings settings) : IStartable, IDisposable
{
    public void Start()
    {
        report.ReportSent += LogReport;
        login.CurrentUserChanged += SetUser;
        children.Selected += LogSelected;
        children.Added += LogAdded;
        children.Removed += LogRemoved;
        scenes.SceneLoaded += LogScene;
        language.LocaleSelected += LogLanguage;
        SetUser(login.CurrentUser);
        // Checked once, so accessibility that becomes active after Start sends no event.
        if (accessibility is { UseStub: false, IsEnabled: true, IsActive: true }) analytics.LogEvent("Launch With Accessibility");
    }

    /// <summary>
    /// Mirrors Start line by line: a handler added there needs its removal here, or the event
    /// source keeps this object referenced.
    /// </summary>
    public void Dispose()
    {
        report.ReportSent -= LogReport;
        login.CurrentUserChanged -= SetUser;
        children.Selected -= LogSelected;
        children.Added -= LogAdded;
        children.Removed -= LogRemoved;
        scenes.SceneLoaded -= LogScene;
        language.LocaleSelected -= LogLanguage;
    }

    private void LogReport() => analytics.LogEvent("Send Diagnostic Report");

    private void SetUser(IUserInfo? user)
    {
        // Null after a sign-out, or at Start without a login; neither sends anything.
        if (user is null) return;
        analytics.SetUserId(user.Id);
        analytics.SetUserProperty("user_type", userTypes.UserType.ToString());
    }

    private void LogSelected(IProfile child)
    {
        analytics.SetUserProperty("current_profile_id", child.Id);
        LogProfileEvent("Select Profile", child);
    }

    private void LogAdded(IProfile child) => LogCount("Add Profile", child);

    private void LogRemoved(IProfile child) => LogCount("Remove Profile", child);

    private void LogCount(string eventName, IProfile child)
    {
        // The count is read from the profile manager at each event, not tracked here.
        analytics.SetUserProperty("profile_count", children.Count);
        LogProfileEvent(eventName, child);
    }

    private void LogProfileEvent(string eventName, IProfile child) =>
        analytics.LogEvent(eventName, new Dictionary<string, object> { ["profile_id"] = child.Id });

    private void LogLanguage(string cultureName) =>
        analytics.LogEvent("Select Locale", new Dictionary<string, object> { ["culture_name"] = cultureName });

    private void LogScene(Scene scene)
    {
        // By default the list holds Login and MainMenu, so loading any other scene sends nothing.
        if (settings.AnalyticsScenes.Contains(scene.Name)) analytics.LogEvent("Load Scene", new Dictionary<string, object> { ["scene_name"] = scene.Name });
    }
}
