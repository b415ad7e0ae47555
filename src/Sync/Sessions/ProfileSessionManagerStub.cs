/*
 * Gives the manager sessions whose Start runs Setup and returns PlaySession in a completed task,
 * and whose Quit ends that play session before it calls TearDown.
 */
namespace Pawnhollow.Sync;

/// <summary>Creates sessions that only measure the play time and load no scenes, for tests.</summary>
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
            // PlaySession can be null, for example if Quit comes before a Start; then nothing is
            // ended, but TearDown still runs.
            PlaySession?.End();
            return TearDown();
        }

        public override string ToString() => $"Session of {Profile}";
    }
}
