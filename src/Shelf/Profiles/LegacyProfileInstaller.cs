namespace Pawnhollow.Shelf;

/// <summary>Gives a scene the children of the first games. The storage in which they lie is bound before.</summary>
public sealed class LegacyProfileInstaller(LegacyProfileSettings? settings = null) : Installer
{
    protected override void InstallBindings(Container container)
    {
        container.Bind<LegacyProfileManager>();
        container.Bind(settings ?? new LegacyProfileSettings());
        container.Bind<LegacyProfileLoader>();
    }
}
