using Pawnhollow.Backend;
using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>
/// Entry point of the login flow. A pupil that is still signed in is greeted, an adult goes on to the profiles, and other users choose
/// their type and sign in. Without a connection no user is signed out.
/// </summary>
public sealed class TeacherStudentLoginFlowController : Group
{
    private readonly PupilLoginFlow pupils = new();
    private readonly AdultLoginFlow adults = new();

    [Inject] private readonly LoginAccessMode mode = null!;
    [Inject] private readonly ILoginAccessController login = null!;
    [Inject] private readonly UserTypeManager userTypes = null!;
    [Inject] private readonly UserPlaySessionManager playSessions = null!;
    [Inject] private readonly LoginDialogs dialogs = null!;
    [Inject] private readonly AppVersionManager versions = null!;
    [Inject] private readonly IAnalytics analytics = null!;

    public TeacherStudentLoginFlowController() : base("Flow") => this.Holding(pupils, adults);

    protected override void OnStarted()
    {
        base.OnStarted();
        _ = Run(Play);
        // Check for updates here as well: a computer that only pupils use never opens the main menu.
        if (!mode.IsOffline) _ = Run(versions.Refresh);
    }

    private async Task Play()
    {
        // The login is stored elsewhere, so it may survive a disk error that has deleted the user type or restored an earlier one.
        if (login.CurrentUser is UserStudentInfo) userTypes.UserType = UserType.Student;
        else if (login.LoggedIn && userTypes.UserType == UserType.Student) userTypes.UserType = UserType.Teacher;
        if (mode.IsOffline && !playSessions.IsForPupils)
        {
            await adults.Begin();
        }
        else if (!login.LoggedIn)
        {
            await PlayUserTypeSelection();
        }
        else if (userTypes.UserType != UserType.Student)
        {
            await adults.Begin();
        }
        else
        {
            await pupils.ContinueAfterStart(login.CurrentUser!);
        }
    }

    private async Task PlayUserTypeSelection()
    {
        ScreenController<UserType> menu = mode.IsTeacherOnly ? new TeacherLoginMenu() : new UserTypeSelectionMenu();
        Add(menu);
        await this.RepeatUntilDone(async () =>
        {
            menu.GameObject.Active = true;
            var (type, user) = await LogIn(menu);
            menu.GameObject.Active = false;
            await (type == UserType.Student ? pupils.ContinueAfterLogin(user) : adults.ContinueAfterLogin(user));
        });
    }

    /// <summary>Shows the menu and the login again until a user is signed in.</summary>
    private async Task<(UserType Type, IUserInfo User)> LogIn(ScreenController<UserType> menu)
    {
        while (true)
        {
            var type = await menu.Play();
            userTypes.UserType = type;
            LogEvent("Try Login", type);
            if (await dialogs.LogIn(login) is not { } user) continue;
            LogEvent("Finish Login", type);
            return (type, user);
        }
    }

    private void LogEvent(string eventName, UserType type) =>
        analytics.LogEvent(eventName, new Dictionary<string, object> { ["user_type"] = type.ToString() });
}
