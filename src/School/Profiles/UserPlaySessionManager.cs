using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>A pupil plays, and everybody else chooses first who plays. Without services there is nobody to sign in.</summary>
public sealed class UserPlaySessionManager(LoginAccessMode mode, IUserTypeManager userTypes, IProfileManager children,
    IProfileSessionManager sessions, CurrentProfile current) : IUserPlaySessionManager
{
    public async Task Start()
    {
        if (!mode.IsOffline && userTypes.UserType == UserType.Student) await sessions.Start(children.Current!);
        else await Bring(nameof(MainMenu));
    }

    public Task Quit() => Bring(nameof(Login));

    /// <summary>Whoever plays leaves with all that it has.</summary>
    private async Task Bring(string scene) => await current.ComeBack(scene, () => Task.CompletedTask);
}
