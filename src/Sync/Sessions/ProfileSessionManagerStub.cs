namespace Pawnhollow.Sync;

/// <summary>Sessions that only count the time: all that a game without accounts and clouds needs.</summary>
public sealed class ProfileSessionManagerStub(IProfileManager profileManager, TimeProvider calendar) : ProfileSessionManager(profileManager)
{
    protected override IProfileSession CreateProfileContext(IProfile profile) => new Session(profile, calendar);

    private sealed class Session(IProfile profile, TimeProvider calendar) : ProfileSession(profile, calendar)
    {
        public override Task<IProfilePlaySession?> Start()
        {
            Setup();
            return Task.FromResult(PlaySession);
        }

        public override Task<IProfilePlaySession?> Reload() => Start();

        public override Task<IProfilePlaySession?> Quit()
        {
            PlaySession?.End();
            return TearDown();
        }

        public override string ToString() => $"Session of {Profile}";
    }
}
