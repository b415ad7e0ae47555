using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Tells how schools use the game. Children appear by their ids, never by their names.</summary>
public sealed class SchoolAnalytics(IAnalytics analytics, ILoginAccessController login, UserTypeManager userTypes, IProfileManager children,
    SceneList scenes, ProblemReport report, SchoolLanguage language, AccessibilityManager accessibility, SchoolSettings settings) : IStartable, IDisposable
{
    public void Start()
    {
        report.ReportSent += TellReport;
        login.CurrentUserChanged += TellUser;
        children.Selected += TellSelected;
        children.Added += TellAdded;
        children.Removed += TellRemoved;
        scenes.SceneLoaded += TellScene;
        language.LocaleSelected += TellLanguage;
        TellUser(login.CurrentUser);
        if (accessibility is { UseStub: false, IsEnabled: true, IsActive: true }) analytics.LogEvent("Launch With Accessibility");
    }

    public void Dispose()
    {
        report.ReportSent -= TellReport;
        login.CurrentUserChanged -= TellUser;
        children.Selected -= TellSelected;
        children.Added -= TellAdded;
        children.Removed -= TellRemoved;
        scenes.SceneLoaded -= TellScene;
        language.LocaleSelected -= TellLanguage;
    }

    private void TellReport() => analytics.LogEvent("Send Diagnostic Report");

    private void TellUser(IUserInfo? user)
    {
        if (user is null) return;
        analytics.SetUserId(user.Id);
        analytics.SetUserProperty("user_type", userTypes.UserType.ToString());
    }

    private void TellSelected(IProfile child)
    {
        analytics.SetUserProperty("current_profile_id", child.Id);
        Tell("Select Profile", child);
    }

    private void TellAdded(IProfile child) => TellCount("Add Profile", child);

    private void TellRemoved(IProfile child) => TellCount("Remove Profile", child);

    private void TellCount(string happened, IProfile child)
    {
        analytics.SetUserProperty("profile_count", children.Count);
        Tell(happened, child);
    }

    private void Tell(string happened, IProfile child) =>
        analytics.LogEvent(happened, new Dictionary<string, object> { ["profile_id"] = child.Id });

    private void TellLanguage(string cultureName) =>
        analytics.LogEvent("Select Locale", new Dictionary<string, object> { ["culture_name"] = cultureName });

    private void TellScene(Scene scene)
    {
        if (settings.AnalyticsScenes.Contains(scene.Name)) analytics.LogEvent("Load Scene", new Dictionary<string, object> { ["scene_name"] = scene.Name });
    }
}
