using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Lets the children of a school play: one comes with its own world, begins again with what is saved, and goes back to where the next one
/// is chosen.
/// </summary>
public sealed class ProfileSessionCommandManager : ProfileSessionManager
{
    private readonly IProfileManager children;
    private readonly Lazy<CurrentProfile> current;
    private readonly UserTypeManager userTypes;
    private readonly LoginAccessMode mode;
    private readonly SceneList scenes;
    private readonly NextPlay next;
    private readonly Lazy<StoryDoor> story;
    private readonly Lazy<MatchDoor> matches;
    private readonly TimeProvider calendar;

    public ProfileSessionCommandManager(
        IProfileManager children, Lazy<CurrentProfile> current, UserTypeManager userTypes, LoginAccessMode mode, SceneList scenes,
        NextPlay next, Lazy<StoryDoor> story, Lazy<MatchDoor> matches, TimeProvider calendar)
        : base(children) =>
        (this.children, this.current, this.userTypes, this.mode, this.scenes, this.next, this.story, this.matches, this.calendar) =
        (children, current, userTypes, mode, scenes, next, story, matches, calendar);

    protected override IProfileSession CreateProfileContext(IProfile profile) => new Session(profile, this);

    /// <summary>
    /// A pupil comes back to its own greeting, where another child can say who it is. Parents come by there, too, and go on to their children.
    /// </summary>
    private string Outside => mode.IsOffline || userTypes.UserType == UserType.Teacher ? nameof(MainMenu) : nameof(Login);

    private async Task Begin(IProfile profile)
    {
        children.Current = profile;
        await current.Value.ComeIn(next.Take() ? matches.Value.Enter() : story.Value.Enter());
    }

    private sealed class Session(IProfile profile, ProfileSessionCommandManager manager) : ProfileSession(profile, manager.calendar)
    {
        public override async Task<IProfilePlaySession?> Start()
        {
            await manager.Begin(Profile);
            return PlaySession;
        }

        public override async Task<IProfilePlaySession?> Reload()
        {
            Expect();
            await manager.current.Value.ChangeTo(Profile, manager.scenes.Active!.Name);
            return PlaySession;
        }

        public override async Task<IProfilePlaySession?> Quit()
        {
            var played = Expect();
            played.Pause();
            PlaySession = null;
            await manager.current.Value.ComeBack(manager.Outside);
            return played;
        }

        private IProfilePlaySession Expect() =>
            PlaySession ?? throw new InvalidOperationException($"no play session for profile {Profile}");
    }
}
