using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// The way of everybody who comes: a pupil who was here before is greeted, everybody else says who he is and signs in. Then pupils and
/// grown-ups each go their own way. Without a connection no user is signed out.
/// </summary>
public sealed class TeacherStudentLoginFlowController : Group
{
    private readonly PupilLoginFlow pupils = new();
    private readonly AdultLoginFlow grownUps = new();

    [Inject] private readonly LoginAccessMode mode = null!;
    [Inject] private readonly ILoginAccessController login = null!;
    [Inject] private readonly UserTypeManager userTypes = null!;
    [Inject] private readonly UserPlaySessionManager playSessions = null!;
    [Inject] private readonly LoginDialogs dialogs = null!;
    [Inject] private readonly AppVersionManager versions = null!;
    [Inject] private readonly IAnalytics analytics = null!;

    public TeacherStudentLoginFlowController() : base("Flow") => this.Holding(pupils, grownUps);

    protected override void OnStarted()
    {
        base.OnStarted();
        _ = Run(Play);
        // A computer that only pupils use comes by here alone.
        if (!mode.IsOffline) _ = Run(versions.Refresh);
    }

    private async Task Play()
    {
        // The login lies elsewhere than all that is stored here, of which a disk may have lost something.
        if (login.CurrentUser is UserStudentInfo) userTypes.UserType = UserType.Student;
        if (mode.IsOffline)
        {
            await playSessions.Start();
        }
        else if (!login.LoggedIn)
        {
            await PlayUserTypeSelection();
        }
        else if (userTypes.UserType != UserType.Student)
        {
            await grownUps.Begin();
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
            await (type == UserType.Student ? pupils.ContinueAfterLogin(user) : grownUps.ContinueAfterLogin(user));
        });
    }

    /// <summary>Asks until a user is signed in, however often that fails.</summary>
    private async Task<(UserType Type, IUserInfo User)> LogIn(ScreenController<UserType> menu)
    {
        while (true)
        {
            var type = await menu.Play();
            userTypes.UserType = type;
            Tell("Try Login", type);
            if (await dialogs.LogIn(login) is not { } user) continue;
            Tell("Finish Login", type);
            return (type, user);
        }
    }

    private void Tell(string happened, UserType type) =>
        analytics.LogEvent(happened, new Dictionary<string, object> { ["user_type"] = type.ToString() });
}
