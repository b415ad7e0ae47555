using Pawnhollow.Backend;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Starts, reloads and ends the play sessions of a school. After a session, the game returns to where the next profile is selected.
/// </summary>
public sealed class ProfileSessionCommandManager(IProfileManager children, Lazy<CurrentProfile> current, UserTypeManager userTypes, LoginAccessMode mode,
    TeacherMode teacherMode, SceneList scenes, NextPlayMode next, Lazy<StoryLauncher> story, Lazy<MatchLauncher> matches, TimeProvider calendar)
    : ProfileSessionManager(children)
{
    protected override IProfileSession CreateProfileContext(IProfile profile) => new Session(profile, this, calendar);

    /// <summary>
    /// The scene after a session. Pupils return to the greeting in the login scene, where another pupil can sign in. Parents return there
    /// too, and are forwarded to the main menu.
    /// </summary>
    private string ExitScene => mode.IsOffline || userTypes.UserType == UserType.Teacher ? nameof(MainMenu) : nameof(Login);

    private async Task Enter(IProfile profile)
    {
        teacherMode.Active = false;
        Profiles.Current = profile;
        await current.Value.Enter(next.Take() ? matches.Value.Enter() : story.Value.Enter());
    }

    private async Task ReloadScene(IProfile profile) => await current.Value.SwitchTo(profile, scenes.Active!.Name);

    private async Task Exit() => await current.Value.Reopen(ExitScene);

    private sealed class Session(IProfile profile, ProfileSessionCommandManager manager, TimeProvider calendar) : ProfileSession(profile, calendar)
    {
        public override async Task<IProfilePlaySession?> Start()
        {
            await manager.Enter(Profile);
            return PlaySession;
        }

        public override async Task<IProfilePlaySession?> Reload()
        {
            RequirePlaySession();
            await manager.ReloadScene(Profile);
            return PlaySession;
        }

        public override async Task<IProfilePlaySession?> Quit()
        {
            var playSession = RequirePlaySession();
            playSession.Pause();
            PlaySession = null;
            await manager.Exit();
            return playSession;
        }

        private IProfilePlaySession RequirePlaySession() =>
            PlaySession ?? throw new InvalidOperationException($"The profile {Profile} has no play session.");
    }
}
