using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Starts, reloads and ends the play sessions of a school. After a session, the game returns to where the next profile is selected.
/// </summary>
public sealed class ProfileSessionCommandManager(IProfileManager children, Lazy<CurrentProfile> current, Lazy<IAppContextServiceLayer> layer,
    TeacherMode teacherMode, SceneSystem loading, NextPlayMode next, Lazy<StoryLauncher> story, Lazy<MatchLauncher> matches,
    SchoolSettings settings, TimeProvider calendar, RoutineScope routineScope) : ProfileSessionManager(children)
{
    private bool CanReload => story.Value.CanReload;

    protected override IProfileSession CreateProfileContext(IProfile profile) => new Session(profile, this, calendar);

    /// <summary>
    /// Opens the game of a profile. If the profile has left the list by the time the game is loaded, leaves again: the game would run for
    /// another profile. Runs in the scope of this service, because loading destroys the calling screen.
    /// </summary>
    private async Task Enter(IProfile profile) => await routineScope.Run(async () =>
    {
        teacherMode.Active = false;
        if (Profiles.Contains(profile))
        {
            Profiles.Current = profile;
            await current.Value.Enter(next.Take() ? matches.Value.Enter() : story.Value.Enter());
        }
        if (!Profiles.Contains(profile) && loading.LoadingQueue.Count == 0) await Exit();
    });

    private async Task ReloadScene(IProfile profile) => await story.Value.Reload(profile);

    private Task RunTearDownCommand() => settings.TearDownCommand?.Execute() ?? Task.CompletedTask;

    private async Task Exit() => await current.Value.Reopen(layer.Value.HomeScene);

    private sealed class Session(IProfile profile, ProfileSessionCommandManager manager, TimeProvider calendar) : ProfileSession(profile, calendar)
    {
        public override bool CanReload => manager.CanReload;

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

        public override async Task<IProfilePlaySession?> TearDown()
        {
            await manager.RunTearDownCommand();
            return await base.TearDown();
        }

        private IProfilePlaySession RequirePlaySession() =>
            PlaySession ?? throw new InvalidOperationException($"The profile {Profile} has no play session.");
    }
}
