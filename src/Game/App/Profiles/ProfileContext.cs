namespace Pawnhollow;

/// <summary>
/// Parent scene with the services of the active profile: its file, its progress, its position in the world. All scenes of play are below
/// it. It is loaded with the first of them, and unloading it removes everything that they know of the profile.
/// </summary>
public sealed class ProfileContext : SceneTemplate
{
    /// <summary>The contract name by which other scenes require this one.</summary>
    public const string Contract = "Profile";

    public override bool IsContext => true;

    /// <summary>Waits for the profile's file: without it, play would start from the beginning and could not be saved.</summary>
    public override Task Prepare(Game game, IProgress<float> progress) =>
        game.Services.Get<ProfileFiles>().WaitFor(game.Services.Get<CurrentProfile>().Profile);

    public override void Install(Container services)
    {
        var child = services.Get<CurrentProfile>().Profile;
        services.Bind<IProfile>().From(child);
        services.Bind<IProfileSession>().From(Begin(services.Get<IProfileSessionManager>(), child));
        services.Bind<PlaySessionEnd>();
        var storage = services.Get<ProfileFiles>().OpenStorage(child);
        services.Bind(storage);
        services.Bind<DataStorageManagerAdderAndRemover>().With(storage);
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

    /// <summary>Pauses the play session when the profile is unloaded.</summary>
    private sealed class PlaySessionEnd(IProfileSession session) : IDisposable
    {
        private readonly IProfilePlaySession? played = session.PlaySession;

        public void Dispose() => played?.Pause();
    }
}
