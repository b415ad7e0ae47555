using Pawnhollow.Backend;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Opens the scene that fits the signed-in user: the game for a pupil, the main menu for adults, and the login after a logout. Without
/// services there is no login, so it opens the main menu.
/// </summary>
public sealed class UserPlaySessionManager(LoginAccessMode mode, UserTypeManager userTypes, IProfileManager children,
    IProfileSessionManager sessions, CurrentProfile current)
{
    public async Task Start()
    {
        if (!mode.IsOffline && userTypes.UserType == UserType.Student) await sessions.Start(children.Current!);
        else await OpenScene(nameof(MainMenu));
    }

    public Task Quit() => OpenScene(nameof(Login));

    /// <summary>Opens a scene. The progress of the current profile is saved, and its play session ends.</summary>
    private async Task OpenScene(string scene) => await current.Reopen(scene);
}
