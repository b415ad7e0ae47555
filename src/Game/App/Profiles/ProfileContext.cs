namespace Pawnhollow;

/// <summary>
/// All that belongs to the child who plays: its file, its progress, its place in the world. The scenes of the game hang under it, so it
/// comes with the first of them, and with it goes all that they know of the child.
/// </summary>
public sealed class ProfileContext : SceneTemplate
{
    /// <summary>Under this name other scenes ask for it.</summary>
    public const string Contract = "Profile";

    public override bool IsContext => true;

    /// <summary>A child who began without its file would play in vain.</summary>
    public override Task Prepare(Game game, IProgress<float> progress) =>
        game.Services.Get<ProfileFiles>().WaitFor(game.Services.Get<CurrentProfile>().Profile);

    public override void Install(Container services)
    {
        var child = services.Get<CurrentProfile>().Profile;
        services.Bind<IProfile>().From(child);
        services.Bind<IProfileSession>().From(Begin(services.Get<IProfileSessionManager>(), child));
        services.Bind<PlaySessionEnd>();
        var storage = services.Get<ProfileFiles>().OpenStorage(child);
        // Everybody else who asks for a storage gets that of the app.
        services.Bind<IFullDataStorage>().From(storage).WhenInjectedInto<DataStorageManagerAdderAndRemover>();
        services.Bind<IFullDataStorage>().From(storage).WhenInjectedInto<ProfileStatusManager>();
        services.Bind<IFullDataStorage>().From(storage).WhenInjectedInto<ProfileFile>();
        services.Bind<DataStorageManagerAdderAndRemover>();
        services.Bind<ProfileStatusManager>();
        services.Bind<ProfileFile>();
        services.Bind<ResetProgressionCommand>().As<IResetProgressionCommand>();
        services.Bind<SmartTimerManager>();
        services.Bind<WorldSystem>();
    }

    public override void Build(Scene scene)
    {
    }

    private static IProfileSession Begin(IProfileSessionManager sessions, IProfile child)
    {
        if (sessions.Current is null) sessions.GetOrCreate(child).Setup();
        return sessions.Current!;
    }

    /// <summary>Stops the child's time of play when it goes.</summary>
    private sealed class PlaySessionEnd(IProfileSession session) : IDisposable
    {
        private readonly IProfilePlaySession? played = session.PlaySession;

        public void Dispose() => played?.Pause();
    }
}
