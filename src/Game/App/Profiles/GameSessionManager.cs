namespace Pawnhollow;

/// <summary>The sessions of a game that decides itself who plays: a child that is to begin again gets all its scenes anew.</summary>
public sealed class GameSessionManager(IProfileManager children, Lazy<CurrentProfile> current, SceneList scenes, TimeProvider calendar)
    : ProfileSessionManager(children)
{
    protected override IProfileSession CreateProfileContext(IProfile profile) => new Session(profile, this, calendar);

    private async Task BeginAgain(IProfile profile) => await current.Value.SwitchTo(profile, scenes.Active!.Name);

    private sealed class Session(IProfile profile, GameSessionManager manager, TimeProvider calendar)
        : ProfileSession(profile, calendar)
    {
        public override Task<IProfilePlaySession?> Start()
        {
            Setup();
            return Task.FromResult(PlaySession);
        }

        /// <summary>Its <see cref="ProfileContext"/> brings the new play session.</summary>
        public override async Task<IProfilePlaySession?> Reload()
        {
            await manager.BeginAgain(Profile);
            return PlaySession;
        }

        public override Task<IProfilePlaySession?> Quit()
        {
            PlaySession?.End();
            return TearDown();
        }
    }
}
