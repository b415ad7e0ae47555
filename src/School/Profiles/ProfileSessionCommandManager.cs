using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Lets the children of a school play: one comes with its own world, begins again with what is saved, and goes back to where the next one
/// is chosen.
/// </summary>
public sealed class ProfileSessionCommandManager(IProfileManager children, Lazy<CurrentProfile> current, UserTypeManager userTypes, LoginAccessMode mode,
    SceneList scenes, NextPlayMode next, Lazy<StoryLauncher> story, Lazy<MatchLauncher> matches, TimeProvider calendar) : ProfileSessionManager(children)
{
    protected override IProfileSession CreateProfileContext(IProfile profile) => new Session(profile, this, calendar);

    /// <summary>
    /// A pupil comes back to its own greeting, where another child can say who it is. Parents come by there, too, and go on to their children.
    /// </summary>
    private string Outside => mode.IsOffline || userTypes.UserType == UserType.Teacher ? nameof(MainMenu) : nameof(Login);

    private async Task Begin(IProfile profile)
    {
        Children.Current = profile;
        await current.Value.Enter(next.Take() ? matches.Value.Enter() : story.Value.Enter());
    }

    private async Task BeginAgain(IProfile profile) => await current.Value.SwitchTo(profile, scenes.Active!.Name);

    private async Task End() => await current.Value.Reopen(Outside);

    private sealed class Session(IProfile profile, ProfileSessionCommandManager manager, TimeProvider calendar) : ProfileSession(profile, calendar)
    {
        public override async Task<IProfilePlaySession?> Start()
        {
            await manager.Begin(Profile);
            return PlaySession;
        }

        public override async Task<IProfilePlaySession?> Reload()
        {
            Expect();
            await manager.BeginAgain(Profile);
            return PlaySession;
        }

        public override async Task<IProfilePlaySession?> Quit()
        {
            var played = Expect();
            played.Pause();
            PlaySession = null;
            await manager.End();
            return played;
        }

        private IProfilePlaySession Expect() =>
            PlaySession ?? throw new InvalidOperationException($"no play session for profile {Profile}");
    }
}
