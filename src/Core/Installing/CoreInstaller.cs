namespace Pawnhollow.Core;

/// <summary>
/// Binds the services of this project that every product needs: log file, build and device info, serializers, HTTP, secrets, app events.
/// </summary>
public sealed class CoreInstaller : Installer
{
    /// <summary>In bytes. Enough for the last few sessions.</summary>
    private const int MaxLogSize = 8 << 20;

    [Inject] private readonly DataFolder folder = null!;
    [Inject] private readonly Game game = null!;

    protected override void InstallBindings(Container container)
    {
        new FileLoggerInstaller(new FileLoggerSettings(folder.PathOf("data/debugger.log"), MaxLogSize)
        {
            IsFolderAvailable = () => folder.Exists,
            IsSynchronous = game.Settings.RunsSynchronously,
        }).Install(container);
        container.Bind<StoredTypes>();
        container.Bind<FieldJsonSerializer>().As<ISerializer<string>>();
        container.Bind<BuildEnv>();
        container.Bind<AppInfo>();
        container.Bind<DeviceInfo>();
        container.Bind<MemoryInfoSystem>();
        container.Bind<WebRequests>();
        container.Bind<SecretCipher>();
        container.Bind<Secrets>();
        container.Bind<ApplicationEventManager>().As<IApplicationEventManager>();
    }
}
