using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Lets a pupil play at once, and teachers and parents choose first who plays. Without services there are no users to sign in.</summary>
public sealed class UserPlaySessionManager(LoginAccessMode mode, IUserTypeManager userTypes, IProfileManager children,
    IProfileSessionManager sessions, CurrentProfile current) : IUserPlaySessionManager
{
    public async Task Start()
    {
        if (!mode.IsOffline && userTypes.UserType == UserType.Student) await sessions.Start(children.Current!);
        else await Bring(nameof(MainMenu));
    }

    public Task Quit() => Bring(nameof(Login));

    /// <summary>Brings a scene. The child who plays leaves with all that it has.</summary>
    private async Task Bring(string scene) => await current.ComeBack(scene, () => Task.CompletedTask);
}
