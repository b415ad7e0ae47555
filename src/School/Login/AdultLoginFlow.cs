using Pawnhollow.Backend;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>The way of teachers and parents from their login to the children. Those who have no class yet make one first.</summary>
public sealed class AdultLoginFlow() : Group("Way of grown-ups")
{
    [Inject] private readonly LoginAccessMode mode = null!;
    [Inject] private readonly ILoginAccessController login = null!;
    [Inject] private readonly UserPlaySessionManager playSessions = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly IGroupService groups = null!;
    [Inject] private readonly LoginToken token = null!;
    [Inject] private readonly PupilEditor editor = null!;
    [Inject] private readonly WaitIndicator indicator = null!;

    /// <summary>Receives a grown-up who has just signed in.</summary>
    public async Task ContinueAfterLogin(IUserInfo user)
    {
        bool? hasClass = null;
        // Where only grown-ups sign in, they also look after children who are in no class, so they need none.
        if (!mode.IsTeacherOnly) await indicator.RunToEnd(async () => hasClass = await groups.HasClass(token, Game.Log));
        // A user of whom no service tells anything now is not sent to make another class.
        if (hasClass == false && !await new UnconventionalOnboardingMenu(user.UserName).PlayIn(this))
            await login.ForceLogout();
        else
            await Begin();
    }

    /// <summary>Leads a grown-up who is signed in to the children.</summary>
    public async Task Begin()
    {
        foreach (var pupil in children) editor.Send(pupil, isChanged: pupil.GiveFace(Game.Random));
        await playSessions.Start();
    }
}
