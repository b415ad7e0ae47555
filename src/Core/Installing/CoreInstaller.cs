namespace Pawnhollow.Core;

/// <summary>Binds what every game has of this room: the file of the log, build and device, serializers, HTTP, secrets, sleep.</summary>
public sealed class CoreInstaller : Installer
{
    /// <summary>In bytes. What has happened since the last few starts has room in it.</summary>
    private const int LargestLog = 8 << 20;

    [Inject] private readonly DataFolder folder = null!;

    protected override void InstallBindings(Container container)
    {
        new FileLoggerInstaller(new FileLoggerSettings(folder.PathOf("data/debugger.log"), LargestLog) { IsThere = () => folder.IsThere }).Install(container);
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
