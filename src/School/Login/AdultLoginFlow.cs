using Pawnhollow.Backend;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Second part of the login flow for teachers and parents: opens the main menu. Where pupils can sign in too, users without a class create one first.
/// </summary>
public sealed class AdultLoginFlow() : Group("Adult login")
{
    [Inject] private readonly LoginAccessMode mode = null!;
    [Inject] private readonly ILoginAccessController login = null!;
    [Inject] private readonly UserPlaySessionManager playSessions = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly ClassJoiner classes = null!;
    [Inject] private readonly PupilEditor editor = null!;
    [Inject] private readonly WaitIndicator indicator = null!;

    /// <summary>Continues with an adult who has just signed in.</summary>
    public async Task ContinueAfterLogin(IUserInfo user)
    {
        bool? hasClass = null;
        // If only adults can sign in, they also manage profiles without a class. So they need none.
        if (!mode.IsTeacherOnly) await indicator.RunToEnd(async () => hasClass = await classes.HasClass());
        // Null means that the request has failed: then the user may have a class.
        if (hasClass == false && !await new UnconventionalOnboardingMenu(user.UserName).PlayIn(this))
            await login.ForceLogout();
        else
            await Begin();
    }

    /// <summary>Opens the main menu. Also syncs all profiles in the background, and sets a random avatar for those without one.</summary>
    public async Task Begin()
    {
        foreach (var pupil in children) editor.Send(pupil, isChanged: pupil.EnsureAvatar(Game.Random, children));
        await playSessions.Start();
    }
}
