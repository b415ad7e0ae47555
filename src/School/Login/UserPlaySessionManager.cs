using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Leads a user who has signed in to where he goes on: a pupil to its game, teachers and parents to the children, and all of them back to the
/// login. Without services there are no users to sign in.
/// </summary>
public sealed class UserPlaySessionManager(LoginAccessMode mode, UserTypeManager userTypes, IProfileManager children,
    IProfileSessionManager sessions, CurrentProfile current)
{
    public async Task Start()
    {
        if (!mode.IsOffline && userTypes.UserType == UserType.Student) await sessions.Start(children.Current!);
        else await Bring(nameof(MainMenu));
    }

    public Task Quit() => Bring(nameof(Login));

    /// <summary>Brings a scene. The child who plays leaves with all that it has.</summary>
    private async Task Bring(string scene) => await current.Reopen(scene);
}
