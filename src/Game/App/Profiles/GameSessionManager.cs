namespace Pawnhollow;

/// <summary>
/// Creates the sessions for products in which the game itself chooses the profile. Reloading a session reloads all scenes of the profile.
/// </summary>
public sealed class GameSessionManager(IProfileManager children, Lazy<StoryLauncher> story, TimeProvider calendar)
    : ProfileSessionManager(children)
{
    private bool CanReload => story.Value.CanReload;

    protected override IProfileSession CreateProfileContext(IProfile profile) => new Session(profile, this, calendar);

    private async Task Restart(IProfile profile) => await story.Value.Reload(profile);

    private sealed class Session(IProfile profile, GameSessionManager manager, TimeProvider calendar)
        : ProfileSession(profile, calendar)
    {
        public override bool CanReload => manager.CanReload;

        public override Task<IProfilePlaySession?> Start()
        {
            Setup();
            return Task.FromResult(PlaySession);
        }

        /// <summary>
        /// Reloads all scenes of the profile. Returns the play session that the new <see cref="ProfileContext"/> has started.
        /// </summary>
        public override async Task<IProfilePlaySession?> Reload()
        {
            if (PlaySession is null) throw new InvalidOperationException($"The profile {Profile} has no play session to reload. Start one first.");
            await manager.Restart(Profile);
            return PlaySession;
        }

        public override Task<IProfilePlaySession?> Quit()
        {
            PlaySession?.End();
            return TearDown();
        }
    }
}
