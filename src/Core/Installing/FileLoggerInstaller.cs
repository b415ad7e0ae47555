namespace Pawnhollow.Core;

/// <summary>Writes the log to a file, unless a parent container does so already.</summary>
public sealed class FileLoggerInstaller(FileLoggerSettings settings) : Installer<ApplicationLogger>
{
    protected override void InstallBindings(Container container)
    {
        if (!container.Has<FileLogger>()) container.Bind<FileLogger>().As<ILogAppender>().With(settings);
        if (!container.Has<ApplicationLogger>()) container.Bind<ApplicationLogger>();
        container.Get<ApplicationLogger>();
    }
}
